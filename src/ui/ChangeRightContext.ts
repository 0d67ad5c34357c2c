import { createContext } from 'react';

/**
 * Whether the operator may still change what the page shows. The guard that let them in answers; asked before each
 * change, as the right may have been taken away since.
 */
export const ChangeRightContext = createContext<() => boolean>(() => true);
