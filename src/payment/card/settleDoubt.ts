import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { i18n } from '../../i18n/i18n';
import { openPaymentEvents } from '../../terminals/openPaymentEvents';
import type { Told } from '../../terminals/Recall';
import { isTpeModel, TERMINAL_MODELS, type TpeModel } from '../../terminals/TERMINAL_MODELS';
import { terminalUse } from '../../terminals/terminalUse';
import type { CardProgress } from './CardProgress';
import { keepCard } from './keepCard';
import { takenAtTerminal } from './payAtTerminal';

const isOpen = (id: string | undefined) => paiementStore.getSnapshot().aVerifier[0]?.id === id;

// A guest who was sent away from the terminal keeps no cart waiting.
openPaymentEvents.on('told', ({ id, told }) => {
  if (told === 'notCharged' && isOpen(id)) paiementActions.setAVerifier([]);
});

/**
 * What the terminal tells of the payment, or whether the operator says that it was made, who needn't wait for that. Null when
 * the screen has gone before.
 */
async function findOut(
  { id, montant }: PaymentEntry,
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
  const asked = terminalUse.run(() =>
    Promise.race([
      TERMINAL_MODELS[askedAt].recall.find(id!, enough.signal),
      said.then(() => 'unknown' as const),
    ]),
  );
  const told = new Promise<Told>((resolve) => {
    // One that has nothing to tell now may do so while the operator looks.
    const end = openPaymentEvents.on('told', (late) => {
      if (late.id === id) resolve(late.told);
    });
    void said.then(end);
    void asked
      .catch(() => 'unknown' as const)
      .then((told) => {
        screen.hide();
        if (told !== 'unknown') resolve(told);
      });
  });
  const answer = await Promise.race([told, said]);
  // A payment that still goes on there has been answered for.
  if (typeof answer === 'boolean') enough.abort();
  else screen.endDoubt(null);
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
  if (!doubt) return null;
  const { id, modePaiement, montant, askedAt } = doubt;
  const isAtTerminal = id !== undefined && isTpeModel(askedAt);
  const answer = isAtTerminal ? await findOut(doubt, askedAt, screen) : await screen.askWhetherMade(montant);
  if (answer === null) return null;
  // It was told otherwise at that very moment.
  if (!isOpen(id)) return { wasMade: false, montant, isTold: true };
  if (typeof answer === 'boolean') {
    keepCard(answer ? aVerifier : [], doubt);
    return { wasMade: answer, montant, isTold: false };
  }
  const wasMade = answer !== 'notCharged' && answer.success;
  const { entries } = wasMade
    ? takenAtTerminal({ id: id!, mode: modePaiement!, montant, tip: 0 }, answer, askedAt as TpeModel)
    : { entries: [] };
  keepCard(entries, doubt);
  return { wasMade, montant: entries[0]?.montant ?? montant, isTold: true };
}
