/** A customer display's link to its register. There is none yet: what the back office changes of it stays to be done. */
export const CustomerDisplayReceiverService = {
  async refreshLink(): Promise<void> {
    throw new Error('A customer display can not follow a register yet');
  },
};
