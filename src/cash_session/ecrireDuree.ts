import { twoDigits } from '../data/dates/twoDigits';

const MINUTE = 60_000;

/** How long ago that was, in whole minutes: "45 min", "2h05". */
export function ecrireDuree(depuis: Date, maintenant = new Date()): string {
  const minutes = Math.max(0, Math.floor((maintenant.getTime() - depuis.getTime()) / MINUTE));
  if (minutes < 60) return `${minutes} min`;
  return `${Math.floor(minutes / 60)}h${twoDigits(minutes % 60)}`;
}
