import { NexiOpiService } from './NexiOpiService';
import type { TpeDriver } from './TpeDriver';
import { WorldlineTimService } from './WorldlineTimService';

/** The driver for a value of the setting `tpe_model`. A Yavin terminal has none: only payments go to it. */
export function driverOf(tpeModel: string): TpeDriver {
  return tpeModel === 'nexi_opi' ? NexiOpiService : WorldlineTimService;
}
