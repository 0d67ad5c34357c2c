import type { CustomerDisplayContent } from './CustomerDisplayContent';

/** Shows the whole sale on every screen that faces the guest. The register can't drive one yet. */
export const CustomerDisplayBroadcast = {
  updateContent(_content: CustomerDisplayContent): void {},

  /** The built-in second screen steps aside for a payment app; false when there is none. Never fails. */
  async pause(): Promise<boolean> {
    return false;
  },

  async resume(): Promise<boolean> {
    return false;
  },
};
