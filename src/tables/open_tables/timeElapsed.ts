type Elapsed =
  | { readonly unit: 'lessThanOneMin' }
  | { readonly unit: 'minutes' | 'hours' | 'days'; readonly count: number };

/** How long ago something was, in the largest unit that has passed. */
export function timeElapsed(milliseconds: number): Elapsed {
  const minutes = Math.floor(milliseconds / 60_000);
  if (minutes < 1) return { unit: 'lessThanOneMin' };
  if (minutes < 60) return { unit: 'minutes', count: minutes };
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? { unit: 'hours', count: hours } : { unit: 'days', count: Math.floor(hours / 24) };
}
