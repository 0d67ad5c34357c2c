/** The link between the page and the device under it. */
export interface Connection {
  readonly isOpen: boolean;
  /** Connects again after a loss; does nothing while the link is open. */
  reopen(): Promise<void>;
  /** Hears when the device is lost; returns the function that ends it. */
  onLost(listener: () => void): () => void;
  /** Hears when a lost device was found again. What was open on it, such as a card reader, has to be opened anew. */
  onFound(listener: () => void): () => void;
}
