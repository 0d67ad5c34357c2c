/** The link between the page and the device under it. */
export interface Connection {
  readonly isOpen: boolean;
  /** Connects again after a loss; does nothing while the link is open. */
  reopen(): Promise<void>;
  /** Hears when the device is lost; returns the function that ends it. */
  onLost(listener: () => void): () => void;
}
