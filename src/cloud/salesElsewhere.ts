import { messageOf } from '../platform/messageOf';

/** The sales are erased; or the register moves to another house, whose registers must not hear of them. */
type Reason = 'wiped' | 'moved';

const keepers: ((reason: Reason) => Promise<void>)[] = [];

/** What keeps sales beside the database has to forget them, too, or it would bring them back. */
export const salesElsewhere = {
  alsoForget(forget: (reason: Reason) => Promise<void>): void {
    keepers.push(forget);
  },

  /** Never fails. */
  async forget(reason: Reason): Promise<void> {
    for (const forget of keepers)
      await forget(reason).catch((error) => console.warn('[Ventes] purge multi-caisse:', messageOf(error)));
  },
};
