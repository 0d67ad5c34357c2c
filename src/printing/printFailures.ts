import { RealmService } from '../data/RealmService';
import { Emitter } from '../platform/Emitter';
import { ImprimanteService } from './ImprimanteService';
import { PrintRelayService } from './PrintRelayService';

type Failure = {
  readonly what: 'receipt' | 'drawer' | 'session';
  readonly numero: string | null;
  readonly imprimante: string;
};

const events = new Emitter<{ failed: Failure }>();

/** Hears of what the register's own printer should have done with a sale or a closed cash session; returns the function that ends it. */
export const onPrintFailure = (listener: (failure: Failure) => void) => events.on('failed', listener);

/** A register without a printer misses nothing, and what waits for another register is told of by that wait. */
export async function tellPrintFailure(what: Failure['what'], numero: string | null = null): Promise<void> {
  // A printer that is off answers late: the register may have closed its data, or be restoring others, by then.
  if (!RealmService.isReady()) return;
  const imprimante = ImprimanteService.getImprimanteCaisse();
  if (imprimante && !(await PrintRelayService.isRelayed(imprimante)))
    events.emit('failed', { what, numero, imprimante: imprimante.libelle });
}
