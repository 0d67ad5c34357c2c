import { onceAtATime } from '../platform/onceAtATime';
import { ImprimanteService } from './ImprimanteService';
import { PrintRelayService } from './PrintRelayService';

/** How it went; undefined when there was nothing to do. */
export type DrawerOutcome = 'done' | 'failed' | 'noPrinter' | undefined;

/** Opens the drawer that hangs on the register's own printer. An error reaches the caller. */
export const openDrawer = () =>
  onceAtATime('drawer', async (): Promise<DrawerOutcome> => {
    const imprimante = ImprimanteService.getImprimanteCaisse();
    if (!imprimante) return 'noPrinter';
    return (await PrintRelayService.openDrawer(imprimante)) ? 'done' : 'failed';
  });
