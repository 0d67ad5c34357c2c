import { createInterface } from 'node:readline/promises';

/** Whoever started a fake by hand plays its guests: one key for each fate, and Enter for the first. */
export function playGuest<Fate>(fates: Readonly<Record<string, Fate>>) {
  const keyboard = createInterface({ input: process.stdin, output: process.stdout });
  const [[first]] = Object.entries(fates) as [[string, Fate]];
  const choices = Object.keys(fates).map((name, place) => `${place === 0 ? 'Enter' : place}: ${name}`);
  return async (payment: string, aborted?: AbortSignal): Promise<Fate> => {
    console.log(`\n${payment}`);
    aborted?.addEventListener('abort', () => console.log('\nThe register gave it up.'));
    const key = await keyboard.question(`${choices.join(' · ')}\n> `, { signal: aborted }).catch(() => '');
    return fates[Object.keys(fates)[Number(key)] ?? first] as Fate;
  };
}
