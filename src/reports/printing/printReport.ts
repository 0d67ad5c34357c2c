import { answerOr } from '../../data/answerOr';
import type { Imprimante } from '../../data/records';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { PrintRelayService } from '../../printing/PrintRelayService';

/** Prints a report on the register's own printer. False when there is none, or when it didn't print; never throws. */
export function printReport(message: string, content: (printer: Imprimante) => string): Promise<boolean> {
  return answerOr(false, message, async () => {
    const printer = ImprimanteService.getImprimanteCaisse();
    if (!printer) {
      console.warn('Aucune imprimante de caisse configurée');
      return false;
    }
    return PrintRelayService.print(printer, content(printer), { kind: 'report' });
  });
}
