import { playTogether } from './playTogether';

/** For long runs by hand: `npm run prove -- --rounds 100 --steps 200`. It ends at the first fault, and names its seed. */
const faults = (await playTogether(...process.argv.slice(2))) as string[];
process.exitCode = faults.length > 0 ? 1 : 0;
