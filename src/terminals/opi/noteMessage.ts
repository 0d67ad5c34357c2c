import { TpeLogService } from '../TpeLogService';
import { maskCardNumbers } from './maskCardNumbers';

/** Notes the beginning of a message that was sent or read on one of the two channels. */
export function noteMessage(direction: 'tx0' | 'rx0' | 'tx1' | 'rx1', xml: string): void {
  TpeLogService.info(`NexiOPI:${direction}`, maskCardNumbers(xml).slice(0, 500));
}
