/** Whether the register is on the screen or hidden behind something else. */
export interface Foreground {
  readonly isActive: boolean;
  /** Hears each change; returns the function that ends it. */
  onChange(listener: (isActive: boolean) => void): () => void;
}
