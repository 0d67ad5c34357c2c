import { answerOr } from '../data/answerOr';
import { ImprimanteService } from './ImprimanteService';
import { PrintRelayService } from './PrintRelayService';
import { tellPrintFailure } from './printFailures';

/** No drawer can hang on the printers inside these terminals. */
const WITHOUT_DRAWER: readonly string[] = ['NEXGO', 'SMARTPOS'];

/** Opens the drawer where there is one. The operator hears at once when it stays shut; never fails. */
export async function openRegisterDrawer(): Promise<void> {
  const imprimante = answerOr(null, 'Ouverture du tiroir impossible:', ImprimanteService.getImprimanteCaisse);
  if (!imprimante || WITHOUT_DRAWER.includes(imprimante.modele)) return;
  const isOpen = await answerOr(false, 'Ouverture du tiroir impossible:', () =>
    PrintRelayService.openDrawer(imprimante),
  );
  if (!isOpen) await tellPrintFailure('drawer');
}
