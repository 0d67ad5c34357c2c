import { answerOr } from '../data/answerOr';
import { ImprimanteService } from './ImprimanteService';
import { modelOf } from './PRINTER_MODELS';
import { PrintRelayService } from './PrintRelayService';
import { tellPrintFailure } from './printFailures';

/** Opens the drawer where there is one. The operator hears at once when it stays shut; never fails. */
export async function openRegisterDrawer(): Promise<void> {
  const imprimante = answerOr(null, 'Ouverture du tiroir impossible:', ImprimanteService.getImprimanteCaisse);
  if (!imprimante || !modelOf(imprimante.modele).hasDrawer) return;
  const isOpen = await answerOr(false, 'Ouverture du tiroir impossible:', () =>
    PrintRelayService.openDrawer(imprimante),
  );
  if (!isOpen) await tellPrintFailure('drawer');
}
