import { Emitter } from '../platform/Emitter';

type Events = {
  /** `full` when the catalogue went with the sales. */
  applied: { readonly full: boolean };
};

const events = new Emitter<Events>();

/** Wipes that the back office orders. No register is paired yet, so there is none to look up or to apply. */
export const BoWipeService = {
  init(): void {},

  /** Asks the back office; true when a wipe is pending. */
  async checkPending(_options: { readonly timeoutMs?: number } = {}): Promise<boolean> {
    return false;
  },

  /** Applies the pending wipe unless the cart holds anything; true when one was applied. */
  async applyIfIdle(): Promise<boolean> {
    return false;
  },

  /** A wipe waits until the cart has been empty for a moment. */
  setCartBusy(_busy: boolean): void {},

  on: events.on.bind(events) as typeof events.on,
};
