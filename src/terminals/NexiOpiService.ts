/** The Nexi terminals on the local network. The register can't speak to them yet. */
export const NexiOpiService = {
  isConnected: false,

  async isReady(): Promise<boolean> {
    return false;
  },

  /** Connects in the background; false when it can't. */
  async autoConnect(_delay = 5000, _attempts = 3): Promise<boolean> {
    return false;
  },
};
