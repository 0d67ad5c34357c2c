/** The second screen of the machine, which faces the customer. The register can't drive one yet. */
export const CustomerScreenBridge = {
  /** Whether there is one. */
  async isAvailable(): Promise<boolean> {
    return false;
  },
};
