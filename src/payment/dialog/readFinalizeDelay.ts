import { readSetting } from '../../data/settings/readSetting';

/** Milliseconds until a success card closes itself. */
export const readFinalizeDelay = (): number => Number.parseInt(readSetting('auto_finalize_delay'), 10) * 1000;
