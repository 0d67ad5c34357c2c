import { answerOr } from '../data/answerOr';
import type { Imprimante } from '../data/records';
import { ImprimanteService } from './ImprimanteService';
import { PrintRelayService } from './PrintRelayService';

type Job = {
  readonly kind: 'ticket' | 'note' | 'report';
  /** Null leaves nothing to print. */
  readonly textFor: (imprimante: Imprimante) => string | null;
  /** What the console says of an error. */
  readonly failure: string;
  /** What it says when the register has no printer. */
  readonly missing?: string;
};

/** Prints on the register's own printer. False when there is none, or when it didn't print; never fails. */
export function printHere({
  kind,
  textFor,
  failure,
  missing = 'Aucune imprimante de caisse configurée',
}: Job): Promise<boolean> {
  return answerOr(false, failure, async () => {
    const imprimante = ImprimanteService.getImprimanteCaisse();
    if (!imprimante) {
      console.warn(missing);
      return false;
    }
    const text = textFor(imprimante);
    return text !== null && PrintRelayService.print(imprimante, text, { kind });
  });
}
