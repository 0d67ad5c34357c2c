/** The back office's direct line to the register. There is none yet. */
export const SorvakCloudRealtime = {
  /** Opens the line and keeps it open; returns the function that ends it. */
  init(): () => void {
    return () => {};
  },
};
