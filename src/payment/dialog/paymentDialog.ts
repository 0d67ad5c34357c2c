let shown: (() => boolean) | null = null;

/**
 * Where the cart is being paid, or its bill split. Whoever adds to the cart leaves it first, so that the guest pays that too.
 */
export const paymentDialog = {
  /** `leave` answers whether the cart can take more now. Returns the function that ends it. */
  show(leave: () => boolean): () => void {
    shown = leave;
    return () => {
      if (shown === leave) shown = null;
    };
  },

  leave: (): boolean => shown?.() ?? true,
};
