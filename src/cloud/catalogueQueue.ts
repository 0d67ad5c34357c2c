import { createQueue } from '../platform/createQueue';

/**
 * Everything that replaces the catalogue, compares it with the back office's or edits it there takes its turn here.
 * Nothing that runs in its turn may wait for another one.
 */
export const inCatalogueQueue = createQueue();
