import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import type { Imprimante } from '../../data/records';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { modelOf } from '../PRINTER_MODELS';
import { PrintRelayService } from '../PrintRelayService';
import { PrintService } from '../PrintService';
import { imprimanteLists, isRemote, noteReached } from './imprimantes';

const findPrinter = (id: string) => RealmService.getReadable().find('Imprimante', id);

/** Serial printers can't be reached from an iPad. */
export const isOutOfReach = ({ typeConnexion }: Pick<Imprimante, 'typeConnexion'>): boolean =>
  platform.os === 'ios' && typeConnexion === 'COM';

function reaches(printer: Imprimante): Promise<boolean> {
  const { inside } = modelOf(printer.modele);
  if (inside) return inside.isThere();
  return isOutOfReach(printer) ? Promise.resolve(false) : PrintService.testConnectivite(printer);
}

/** Finds out whether the printer answers, and notes it; never fails. */
export async function testReach(id: string): Promise<void> {
  await answerOr(undefined, "Erreur lors du test de l'imprimante:", async () => {
    const printer = findPrinter(id);
    if (!printer) return;
    const tested = Number(printer.dateModification);
    const isReached = await answerOr(false, 'Imprimante injoignable:', () => reaches(printer));
    // One that was given another address meanwhile is tested anew.
    if (Number(findPrinter(id)?.dateModification) === tested) noteReached(id, isReached);
  });
}

/** Tests every printer in use that this register reaches itself. */
export async function testAllImprimantesConnectivite(): Promise<void> {
  const deviceCode = await PrintRelayService.getMyDeviceId();
  const own = imprimanteLists
    .imprimantes()
    .filter((printer) => printer.actif && !isRemote(printer, deviceCode));
  await Promise.all(own.map(({ id }) => testReach(id)));
}

/** True when the page was printed, which shows that the printer is there; never fails. */
export async function printTestPage(id: string): Promise<boolean> {
  const printer = findPrinter(id);
  if (!printer) return false;
  const { inside } = modelOf(printer.modele);
  try {
    if (inside) await inside.printTestPage();
    else if (!(await PrintService.testImprimante(printer))) return false;
  } catch (error) {
    console.warn('Ticket de test non imprimé:', messageOf(error));
    return false;
  }
  answerOr(undefined, 'Statut non enregistré:', () => noteReached(id, true));
  return true;
}
