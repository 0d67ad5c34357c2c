/** The register's link to a second device that shows the sale to the customer. There is none yet. */
export const CustomerDisplaySenderService = {
  /** Starts to look for the display; never fails. */
  async init(): Promise<void> {},
};
