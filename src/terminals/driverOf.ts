import { NexiOpiService } from './NexiOpiService';
import { WorldlineTimService } from './WorldlineTimService';

/** The driver for a value of the setting `tpe_model`. A Yavin terminal has none: only payments go to it. */
export function driverOf(tpeModel: string) {
  return tpeModel === 'nexi_opi' ? NexiOpiService : WorldlineTimService;
}
