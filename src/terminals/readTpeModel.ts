import { readSetting } from '../data/settings/readSetting';
import { knownTpeModel, type TpeModel } from './TERMINAL_MODELS';

/** The kind of terminal that the register is set up for. */
export const readTpeModel = (): TpeModel => knownTpeModel(readSetting('tpe_model'));
