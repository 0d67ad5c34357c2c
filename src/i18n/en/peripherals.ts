/*
 * An empty table; spreading it into the English index adds no keys.
 */
import type { peripherals as fr } from '../fr/peripherals';
import type { Translation } from '../TextKey';

export const peripherals: Translation<typeof fr> = {};
