import { dateOfChange } from './dates/dateOfChange';
import { tellOthers } from './tellOthers';

/** Registers tell each other of their printers: one that was off would bring a deleted one back. */
export function tellPrinterDeleted(id: string, lastChanged?: Date): void {
  const dateSuppression = dateOfChange(lastChanged);
  tellOthers('[Imprimantes] Event suppression non émis:', 'IMPRIMANTE_DELETED', () => ({
    id,
    dateSuppression,
  }));
}
