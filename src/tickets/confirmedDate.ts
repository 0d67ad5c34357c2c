import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
import { writeSetting } from '../data/writeSetting';

type Confirmed = {
  /** Tickets up to this moment were made while the clock was ahead. */
  readonly ahead: number;
  /** When the last ticket was stored since. */
  readonly last: number;
};

function read(): Confirmed | null {
  try {
    const stored = JSON.parse(ConfigurationManagerService.getConfiguration('date_confirmee') || 'null');
    return stored?.ahead > 0 && stored.last > 0 ? stored : null;
  } catch {
    return null;
  }
}

const write = (confirmed: Confirmed) =>
  writeSetting(RealmService.getRealm(), 'date_confirmee', JSON.stringify(confirmed));

/** What an operator has said of the clock: one that was ahead for a moment must not end all selling. */
export const confirmedDate = {
  /** When the last ticket was made, if this is the date of the newest one. */
  lastTicket(newest: Date | null): Date | null {
    const confirmed = read();
    if (!confirmed || (newest && newest.getTime() > confirmed.ahead)) return newest;
    return new Date(confirmed.last);
  },

  /** The clock is right now, whatever tickets are dated. Inside the caller's write transaction. */
  confirm: (newest: Date, now: Date): void => write({ ahead: newest.getTime(), last: now.getTime() }),

  /** A ticket is stored, inside the caller's write transaction: as long as others are ahead, none tells when. */
  follow(now: Date): void {
    const confirmed = read();
    if (confirmed && now.getTime() <= confirmed.ahead) write({ ...confirmed, last: now.getTime() });
  },
};
