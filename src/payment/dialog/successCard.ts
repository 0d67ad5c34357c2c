let shown: (() => void) | null = null;

/**
 * The card that says a sale is stored. Until it closes, the cart still holds what was sold: whoever logs the operator
 * out closes it first.
 */
export const successCard = {
  /** Returns the function that ends it. */
  show(close: () => void): () => void {
    shown = close;
    return () => {
      if (shown === close) shown = null;
    };
  },

  isShown: (): boolean => shown !== null,

  close(): void {
    shown?.();
  },
};
