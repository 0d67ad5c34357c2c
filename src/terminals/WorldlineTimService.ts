/** The Worldline terminals, through their maker's SDK. Without it there is no terminal, and it isn't there yet. */
export const WorldlineTimService = {
  isConnected: false,

  async isReady(): Promise<boolean> {
    return false;
  },

  /** Connects in the background; false when it can't. */
  async autoConnect(_delay = 5000, _attempts = 3, _tag = 'default'): Promise<boolean> {
    return false;
  },
};
