import { version } from '../package.json';

/** What the register calls itself. */
export const appManifest = { name: 'Quillora', displayName: 'Quillora', version } as const;
