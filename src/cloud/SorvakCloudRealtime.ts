import { cloudEvents } from './client/cloudEvents';

/** The back office's direct line to the register. There is none yet. */
export const SorvakCloudRealtime = {
  /** Opens the line and keeps it open; returns the function that ends it. */
  init(): () => void {
    return () => {};
  },

  /** Opens the line anew, with the token that the register has now. */
  requestReconnect(): void {},

  disconnect(): void {},
};

cloudEvents.on('paired', () => SorvakCloudRealtime.requestReconnect());
cloudEvents.on('unpaired', () => SorvakCloudRealtime.disconnect());
