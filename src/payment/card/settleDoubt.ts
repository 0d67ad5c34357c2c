import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { exactAmount } from '../../data/money/roundToStep';
import { i18n } from '../../i18n/i18n';
import { wait } from '../../platform/time/wait';
import { openPaymentEvents } from '../../terminals/openPaymentEvents';
import type { Told } from '../../terminals/Recall';
import { isTpeModel, TERMINAL_MODELS, type TpeModel } from '../../terminals/TERMINAL_MODELS';
import { terminalUse } from '../../terminals/terminalUse';
import type { CardProgress } from './CardProgress';
import { keepCard } from './keepCard';
import { takenAtTerminal } from './payAtTerminal';

/** A terminal that is away may be back while the operator looks. */
const BETWEEN_TRIES = 3000;

const isOpen = (id: string | undefined) => paiementStore.getSnapshot().aVerifier[0]?.id === id;

// A guest who was sent away from the terminal keeps no cart waiting.
openPaymentEvents.on('told', ({ id, told }) => {
  if (told === 'notCharged' && isOpen(id)) paiementActions.setAVerifier([]);
});

// Else the terminal might answer the next guest with what was denied.
ticketStore.subscribe(() => {
  const [doubt] = paiementStore.getSnapshot().aVerifier;
  if (doubt?.isDenied && !ticketStore.getSnapshot().hasItems) paiementActions.setAVerifier([]);
});

/**
 * What the terminal tells of the payment, or whether the operator says that it was made, who needn't wait for that. Null when
 * the screen has gone before.
 */
async function findOut(
  id: string,
  montant: number,
  askedAt: TpeModel,
  screen: CardProgress,
): Promise<Told | boolean | null> {
  const enough = new AbortController();
  screen.follow({
    amount: Math.abs(montant),
    isRefund: montant < 0,
    statusMessage: i18n.t('modals.encaissement.status.askingOfEarlier'),
    cancel: () => enough.abort(),
  });
  const said = screen.askWhetherMade(montant);
  const { recall } = TERMINAL_MODELS[askedAt];
  let answer: Told | 'unknown' | boolean | null;
  do {
    const asked = terminalUse.run(() => Promise.race([recall.find(id, enough.signal), said]));
    answer = await asked.catch(() => 'unknown' as const);
    screen.hide();
    if (answer === 'unknown')
      answer = await Promise.race([said, wait(BETWEEN_TRIES).then(() => 'unknown' as const)]);
  } while (answer === 'unknown');
  // A guest who was denied can't pay there any more; one who has paid may still have to confirm it.
  if (answer === false) enough.abort();
  if (typeof answer !== 'boolean') screen.endDoubt(null);
  return answer;
}

/** `isTold` when the terminal has said so, which the operator doesn't know yet. */
type Settled = { readonly wasMade: boolean; readonly montant: number; readonly isTold: boolean };

/**
 * Finds out whether the card payment was made whose answer was lost, of the terminal or else of the operator, and records
 * it then. Null when there is none, and when the screen has gone before anybody could say so.
 */
export async function settleDoubt(screen: CardProgress): Promise<Settled | null> {
  const { aVerifier } = paiementStore.getSnapshot();
  const [doubt] = aVerifier;
  if (!doubt || doubt.isDenied) return null;
  const { id, modePaiement, montant, askedAt } = doubt;
  // What the terminal shows: with the tip.
  const shown = exactAmount(aVerifier.reduce((sum, entry) => sum + entry.montant, 0));
  const isAtTerminal = id !== undefined && isTpeModel(askedAt);
  const answer = isAtTerminal
    ? await findOut(id, shown, askedAt, screen)
    : await screen.askWhetherMade(shown);
  if (answer === null) return null;
  // It was told otherwise at that very moment.
  if (!isOpen(id)) return { wasMade: false, montant, isTold: true };
  if (typeof answer === 'boolean') {
    keepCard(answer ? aVerifier : [], doubt);
    if (!answer) paiementActions.setAVerifier(aVerifier.map((entry) => ({ ...entry, isDenied: true })));
    return { wasMade: answer, montant, isTold: false };
  }
  const wasMade = answer !== 'notCharged' && answer.success;
  const { entries } = wasMade
    ? takenAtTerminal({ id: id!, mode: modePaiement!, montant, tip: 0 }, answer, askedAt as TpeModel)
    : { entries: [] };
  keepCard(entries, doubt);
  return { wasMade, montant: entries[0]?.montant ?? montant, isTold: true };
}
