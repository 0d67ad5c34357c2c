import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import type { Imprimante } from '../../data/records';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { NexGoPrinterService } from '../built_in/NexGoPrinterService';
import { SmartPosPrinterService } from '../built_in/SmartPosPrinterService';
import { PrintAlign, SunmiPrinterService } from '../built_in/SunmiPrinterService';
import { PrintRelayService } from '../PrintRelayService';
import { PrintService } from '../PrintService';
import { imprimanteLists, isRemote, noteReached } from './imprimantes';

const findPrinter = (id: string) => RealmService.getReadable().find('Imprimante', id);

/** Serial printers can't be reached from an iPad. */
export const isOutOfReach = ({ typeConnexion }: Pick<Imprimante, 'typeConnexion'>): boolean =>
  platform.os === 'ios' && typeConnexion === 'COM';

function reaches(printer: Imprimante): Promise<boolean> {
  switch (printer.modele) {
    case 'NEXGO':
      return NexGoPrinterService.checkConnection();
    case 'SUNMI':
      return SunmiPrinterService.checkConnection();
    case 'SMARTPOS':
      return SmartPosPrinterService.checkConnection();
    default:
      return isOutOfReach(printer) ? Promise.resolve(false) : PrintService.testConnectivite(printer);
  }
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

async function printSunmi(): Promise<void> {
  await SunmiPrinterService.printerInit();
  await SunmiPrinterService.setAlignment(PrintAlign.CENTER);
  for (const text of ['=== TEST SUNMI ===', 'Imprimante Sunmi', 'Test réussi !'])
    await SunmiPrinterService.printText(text);
  await SunmiPrinterService.lineWrap(4);
  // Not every Sunmi terminal has a knife.
  await SunmiPrinterService.cutPaper().catch(() => {});
}

async function printSmartPos(): Promise<void> {
  const page = ['=== TEST SMARTPOS ===', 'Worldline SmartPOS API', 'Test reussi !'].join('\n');
  await SmartPosPrinterService.printFromEscposBase64(btoa(page));
}

async function printNexGo(): Promise<void> {
  const code = await NexGoPrinterService.printReceipt({
    Name: 'Test NexGo',
    PaymentMethod: 'TEST',
    Phone: '',
    Amount: '0.00',
    TicketNumber: 'TEST-001',
    Date: new Date().toISOString(),
    Items: [{ name: "Test d'impression", quantity: 1, price: '0.00', total: '0.00' }],
  });
  if (code !== 0) throw new Error(`NexGo: ${code}`);
}

const BUILT_IN = new Map([
  ['SUNMI', printSunmi],
  ['SMARTPOS', printSmartPos],
  ['NEXGO', printNexGo],
]);

/** True when the page was printed, which shows that the printer is there; never fails. */
export async function printTestPage(id: string): Promise<boolean> {
  const printer = findPrinter(id);
  if (!printer) return false;
  const printBuiltIn = BUILT_IN.get(printer.modele);
  try {
    if (printBuiltIn) await printBuiltIn();
    else if (!(await PrintService.testImprimante(printer))) return false;
  } catch (error) {
    console.warn('Ticket de test non imprimé:', messageOf(error));
    return false;
  }
  answerOr(undefined, 'Statut non enregistré:', () => noteReached(id, true));
  return true;
}
