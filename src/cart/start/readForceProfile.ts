import { RealmService } from '../../data/RealmService';
import { isOn } from '../../data/settings/isOn';
import { ticketStore } from '../ticketStore';

const RETRY_MS = 500;
const SECOND_READ_MS = 1000;

/**
 * Reads at start whether the whole ticket carries the VAT of its order type. A register that is being set up
 * gets its settings a moment after its database; a later change counts from the next start.
 */
export function readForceProfile(): () => void {
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const later = (delay: number) => timers.add(setTimeout(read, delay));

  function read(): void {
    if (RealmService.isReady()) {
      ticketStore.setForceProfile(isOn('force_profile_on_ticket'));
    } else later(RETRY_MS);
  }

  read();
  later(SECOND_READ_MS);
  return () => {
    for (const timer of timers) clearTimeout(timer);
  };
}
