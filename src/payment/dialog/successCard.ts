let shown: (() => void) | null = null;
let tellsChange = false;

/**
 * The card that says a sale is stored. Until it closes, the cart still holds what was sold: whoever logs the operator
 * out closes it first.
 */
export const successCard = {
  /** Returns the function that ends it. */
  show(close: () => void, withChange: boolean): () => void {
    shown = close;
    tellsChange = withChange;
    return () => {
      if (shown === close) shown = null;
    };
  },

  isShown: (): boolean => shown !== null,

  close(): void {
    shown?.();
  },

  /** For whoever begins the next sale; but the guest's change is read first. */
  closeUnlessChange(): void {
    if (!tellsChange) shown?.();
  },
};
