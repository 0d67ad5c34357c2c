import { readSetting } from '../data/settings/readSetting';
import type { TpeModel } from './TpeModel';

/** The kind of terminal that the register is set up for. */
export function readTpeModel(): TpeModel {
  const model = readSetting('tpe_model');
  return model === 'nexi_opi' || model === 'yavin_local' ? model : 'worldline_tim';
}
