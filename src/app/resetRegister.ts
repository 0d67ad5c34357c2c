import { replaceBase } from '../cloud/replaceBase';
import { DataService } from '../data/DataService';
import { leaveWork } from './leaveWork';

/** Deletes everything that the register has stored, then what was at hand: lines of deleted articles must not stay. */
export async function resetRegister(): Promise<void> {
  await replaceBase(() => DataService.resetAllData());
  await leaveWork();
}
