/*
 * Has the database log shortened at a steady interval; a rejected round is written to the console,
 * not left unhandled.
 */
import { RealmService } from '../data/RealmService';
import { steadyInterval } from '../platform/time/steadyInterval';

/** Returns the function that ends it. */
export function keepLogShort(): () => void {
  const shorten = () =>
    RealmService.shortenLog().catch((error) =>
      console.error('[App] The database log could not be shortened:', error),
    );
  return steadyInterval(shorten, 20);
}
