/*
 * Leads the operator through reprinting, cancelling, reopening and reactivating one stored sale,
 * and tells how each ended. The returned functions either open a question or start work, and work
 * goes through `run`, which checks the right and turns an error into a dialog. `runAlone` adds the
 * lock on the register around it. `shown` says which panel is open and `refund` holds the progress
 * of a card refund. The messages are put together from optional sentences about cash, cards and
 * other money. Most ends close the sale only when the operator confirms them.
 */
import { useState } from 'react';
import { cartOperation } from '../../cart/operation/cartOperation';
import { ticketStore } from '../../cart/ticketStore';
import { CashSessionService } from '../../cash_session/CashSessionService';
import { errorText } from '../../data/errorText';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { useTranslation } from '../../i18n/useTranslation';
import { AuthService } from '../../operators/AuthService';
import type { PermissionCode } from '../../operators/PermissionCode';
import { TicketPrintService } from '../../printing/TicketPrintService';
import { whyNotPrinted } from '../../printing/whyNotPrinted';
import type { LigneLue } from '../../tickets/readTicket';
import { TicketService } from '../../tickets/TicketService';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useOneAtATime } from '../../ui/useOneAtATime';
import type { PreviewTicket } from '../preview/PreviewTicket';
import type { TpeRefundResult } from '../refund/TpeRefundResult';
import { TpeRefundService } from '../refund/TpeRefundService';
import { cancelSale, cancelWithoutRefund } from './cancelSale';
import { cardMoney, paidOtherwise } from './cardMoney';
import { readSale } from './readSale';
import { REOPENED, reopenSale } from './reopenSale';

type Around = { readonly onClose: () => void; readonly onReopenTicket?: () => void };
/**
 * Each name is also part of a text key, `errors.<name>Failed`, so a new one needs its text, and an
 * entry in RIGHTS if it needs a permission.
 */
type Failure = 'print' | 'merchantReceipt' | 'reopen' | 'cancel' | 'reactivate';

/**
 * Printing has no entry, so `run` checks no right for it.
 */
const RIGHTS: Readonly<Partial<Record<Failure, PermissionCode>>> = {
  reopen: 'VENTE_MODIFIER',
  cancel: 'VENTE_ANNULER',
  reactivate: 'VENTE_ANNULER',
};

/**
 * Spread into the final message so that it is left through its OK button, whose `onConfirm` closes
 * the sale.
 */
const ONLY_OK = {
  showCancel: false,
  showCloseButton: false,
  closeOnBackdrop: false,
  closeOnRequest: false,
} as const;

/** What an operator does with a stored sale: every question on the way, and how it ended. One thing at a time. */
export function useSaleActions(ticket: PreviewTicket, { onClose, onReopenTicket }: Around) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showWarning } = useToast();
  const { showMessage, messageDialog } = useMessageDialog();
  const [shown, setShown] = useState<'actions' | 'reason' | 'payment'>('actions');
  // Set while a cancellation reports its progress, and null again as soon as that ends, however it
  // ends.
  const [refund, setRefund] = useState<{ readonly status: string; readonly amountCents: number } | null>(
    null,
  );
  const { isRunning, run: runOnce } = useOneAtATime();
  const { id, numero } = ticket;
  const back = () => setShown('actions');

  // False and empty texts drop out, which lets callers write `condition && text`: 'A', false, ''
  // and 'B' become two paragraphs, A and B.
  const lines = (...texts: readonly (string | false)[]) => texts.filter(Boolean).join('\n\n');

  // Picks one direction of the money and shows it without its minus. With EUR 20 and USD -5, sign
  // 1 gives the 20 EUR and sign -1 gives 5 USD. Currencies are listed side by side, not added up,
  // and a zero appears in neither direction.
  const cashText = (especes: readonly [code: string, montant: number][], sign = 1) =>
    especes
      .filter(([, montant]) => montant * sign > 0)
      .map(([codeDevise, montant]) => formatMontant(montant * sign, { codeDevise }))
      .join(', ');

  /**
   * What the guest gets out of the drawer, or brings back: the change that a voucher has given. It goes the other way when
   * the sale is valid again.
   */
  function cashToGiveBack(way: 1 | -1 = 1): string {
    const especes = CashSessionService.especesDeVente(ticket);
    const tell = (text: 'cash' | 'cashFromGuest', sign: number) => {
      const amount = cashText(especes, sign);
      return amount && t(`modals.ticketActions.dialogs.cancelled.${text}`, { amount });
    };
    // With way 1, a positive 20 is told as 'cash' and a negative 5 as 'cashFromGuest'. With way -1
    // the two change places, since reactivating undoes the cancellation.
    return lines(tell('cash', way), tell('cashFromGuest', -way));
  }

  /** What neither the drawer nor one of these card payments has: somebody sees to it by hand. */
  function moneyElsewhere(text: 'cancelled' | 'reactivate', cards?: PreviewTicket['paiements']) {
    // A payment without a mode is listed by its amount alone; `trim` takes away the space left in
    // front.
    const amounts = paidOtherwise(ticket.paiements, cards).map(({ modePaiement, montant }) =>
      `${modePaiement?.libelle ?? ''} ${formatMontant(montant)}`.trim(),
    );
    // Gives false when there is no such money, and `lines` then leaves the sentence out.
    return (
      amounts.length > 0 &&
      t(`modals.ticketActions.dialogs.${text}.otherwise`, { amounts: amounts.join(', ') })
    );
  }

  const atTerminal = () => TpeRefundService.getRefundablePayments(ticket);

  // For cancelled sales only: it adds what is to be given back. The other ends call `tellResult`
  // directly.
  const tellEnd = (title: string, message: string) =>
    tellResult(title, lines(message, cashToGiveBack(), moneyElsewhere('cancelled', atTerminal())));

  const tellResult = (title: string, message: string) =>
    showMessage({
      ...ONLY_OK,
      title,
      message,
      icon: 'checkmark-circle-outline',
      confirmText: t('common.ok'),
      onConfirm: onClose,
    });

  // Whatever `work` throws ends here, as a log entry and a dialog, so callers needn't catch
  // anything. The panel goes back to the actions before the work begins, and a failure therefore
  // leaves the operator there.
  const run = (failure: Failure, work: () => Promise<void>) =>
    runOnce(async () => {
      back();
      try {
        // It may have been taken away since the button was shown.
        const right = RIGHTS[failure];
        // Thrown inside the `try`, so that a refusal is shown in the same dialog as any other
        // failure.
        if (right && !AuthService.hasPermission(right)) throw new Error(t('access.refused.message'));
        await work();
      } catch (error) {
        console.error(`Ticket ${numero}: ${failure}:`, error);
        showMessage({
          title: t('common.error'),
          message: t(`modals.ticketActions.errors.${failure}Failed`, { error: errorText(error) }),
          icon: 'alert-circle-outline',
          confirmText: t('common.ok'),
          confirmButtonStyle: 'destructive',
          showCancel: false,
        });
      }
    });

  /** Whoever leaves the register meanwhile waits for the end, as with a payment. */
  const runAlone = (failure: Failure, work: () => Promise<void>) =>
    run(failure, async () => {
      // A busy register is refused, not waited for. Nothing is awaited between this check and
      // `cartOperation.run`, so no other operation can start in between.
      if (cartOperation.isRunning()) throw new Error(t('modals.ticketActions.errors.registerBusy'));
      await cartOperation.run(work);
    });

  // Makes the button's handler. A `false` from the printing is turned into an error so that `run`
  // reports it, and the sale closes only after success: otherwise it stays open for another try.
  const print = (failure: Failure, work: () => Promise<boolean>, refusal: string) => () =>
    run(failure, async () => {
      if (!(await work())) throw new Error(whyNotPrinted(refusal));
      onClose();
    });

  // `skipped` means that there is no refund to mention. Otherwise the amount comes in cents: 1250
  // is shown as 12.50.
  function tellCancelled({ skipped, type, amountCents }: TpeRefundResult): void {
    const message = skipped
      ? t('modals.ticketActions.dialogs.cancelled.message', { numero })
      : t('modals.ticketActions.dialogs.cancelled.messageWithRefund', {
          numero,
          type: type === 'reversal' ? 'Reversal' : 'Crédit',
          amount: (amountCents / 100).toFixed(2),
          devise: getDeviseActive().symbole,
        });
    tellEnd(t('modals.ticketActions.dialogs.cancelled.title'), message);
  }

  // Asked when the refund did not succeed. A lost answer has its own wording, here and after the
  // cancellation, because the outcome of the refund is then unknown, not negative.
  function askWithoutRefund(motif: string, { error = 'inconnue', answerLost }: TpeRefundResult): void {
    const kind = answerLost ? 'tpeRefundUnknown' : 'tpeRefundFailed';
    showMessage({
      title: t(`modals.ticketActions.dialogs.${kind}.title`),
      message: t(`modals.ticketActions.dialogs.${kind}.message`, { error }),
      iconColor: colors.warning,
      confirmText: t('modals.ticketActions.buttons.cancelAnyway'),
      confirmButtonStyle: 'destructive',
      cancelText: t('common.back'),
      // The run that asked this doesn't wait for the answer, so confirming starts a new one, which
      // checks the right and the register again.
      onConfirm: () =>
        runAlone('cancel', async () => {
          await cancelWithoutRefund(id, motif);
          if (answerLost)
            tellEnd(
              t('modals.ticketActions.dialogs.cancelled.title'),
              t('modals.ticketActions.dialogs.cancelledRefundUnknown.message', { numero }),
            );
          else
            tellEnd(
              t('modals.ticketActions.dialogs.cancelledNoRefund.title'),
              t('modals.ticketActions.dialogs.cancelledNoRefund.message', { numero }),
            );
        }),
    });
  }

  // `prixTotal` is the price of the whole line: two pieces at 3.50 are told as 2 with 7.00.
  // Nothing is shown when every article is still there.
  function tellMissing(lignes: readonly LigneLue[]): void {
    if (lignes.length === 0) return;
    const texts = lignes.map(
      ({ quantite, prixTotal }) => `${formatQuantite(quantite)} x (${formatMontant(prixTotal)})`,
    );
    showWarning(t('modals.ticketActions.dialogs.reopenedWithout', { lignes: texts.join(', ') }));
  }

  function confirmReopening(): void {
    const { charged, givenBack } = cardMoney(ticket.paiements);
    // What the cards have paid on balance: 50 charged and 20 given back make 30. When nothing is
    // left, the card sentence drops out below.
    const amount = formatMontant(charged - givenBack);
    showMessage({
      title: t('modals.ticketActions.dialogs.reopen.title'),
      message: lines(
        t('modals.ticketActions.dialogs.reopen.message', { numero }),
        charged > givenBack && t('modals.ticketActions.dialogs.reopen.card', { amount }),
        cashToGiveBack(),
        moneyElsewhere('cancelled'),
      ),
      icon: 'create-outline',
      iconColor: colors.warning,
      confirmText: t('modals.ticketActions.buttons.reopen'),
      // If `reopenSale` throws, the lines after it are skipped: the sale stays open under the
      // error dialog. After success the sale is closed before the caller hears of the reopening.
      onConfirm: () =>
        runAlone('reopen', async () => {
          tellMissing(await reopenSale(id));
          onClose();
          onReopenTicket?.();
        }),
    });
  }

  // The caller has to render `messageDialog`, which carries the questions and results.
  return {
    shown,
    refund,
    isRunning,
    messageDialog,
    back,
    chooseReason: () => setShown('reason'),
    choosePaymentMode: () => setShown('payment'),

    reprint: print('print', () => TicketPrintService.printTicket(ticket), "Échec de l'impression"),
    printMerchantReceipt: print(
      'merchantReceipt',
      () => TicketPrintService.printMerchantReceipt(ticket),
      "Aucun reçu commerçant disponible ou échec de l'impression",
    ),

    // A refund that fails comes back as a result and leads to a question; an exception goes on to
    // `run` and its error dialog. The amount is read before the cancellation, and is shown with
    // each status.
    cancel: (motif: string) =>
      runAlone('cancel', async () => {
        const amountCents = TpeRefundService.getRefundableAmountCents(ticket);
        const onStatus = (status: string) => setRefund({ status, amountCents });
        if (amountCents > 0) onStatus(t('services.tpeRefund.preparing'));
        try {
          const result = await cancelSale(id, { motif, onStatus });
          if (result.success) tellCancelled(result);
          else askWithoutRefund(motif, result);
        } finally {
          // Also reached after an exception, so that no progress stays on the screen.
          setRefund(null);
        }
      }),

    // Does no work itself: it tells the end of a change already made. Only positive amounts are
    // mentioned: 20 adds the sentence about the other session, -20 doesn't.
    paymentChanged(paiementId: string) {
      back();
      const amount = cashText(CashSessionService.especesHorsSession(paiementId));
      tellResult(
        t('modals.ticketActions.dialogs.paymentChanged.title'),
        lines(
          t('modals.ticketActions.dialogs.paymentChanged.message'),
          // A correction, or the guest settles today what went to the room: only the operator knows.
          amount && t('modals.ticketActions.dialogs.paymentChanged.otherSession', { amount }),
        ),
      );
    },

    askReopening() {
      // The cart is read at the moment of the press. This is only a warning: `reopenSale` still
      // refuses if `whyNotEmpty` gives a reason, and empties the cart otherwise.
      const { hasItems, items } = ticketStore.getSnapshot();
      if (!hasItems) return confirmReopening();
      showMessage({
        title: t('modals.ticketActions.dialogs.cartNotEmpty.title'),
        message: t('modals.ticketActions.dialogs.cartNotEmpty.message', { count: items.length, numero }),
        iconColor: colors.warning,
        onConfirm: confirmReopening,
      });
    },

    // The reason is compared with the text in REOPENED, so changing that text would lose the hint
    // for sales already stored with it. Cash is told the other way round here, before the operator
    // confirms, and is not repeated at the end.
    askReactivation() {
      const { givenBack } = cardMoney(ticket.paiements);
      const amount = formatMontant(givenBack);
      const reopen = t('modals.ticketActions.buttons.reopen');
      showMessage({
        title: t('modals.ticketActions.buttons.reactivate'),
        message: lines(
          t('modals.ticketActions.dialogs.reactivate.message', { numero }),
          ticket.motifAnnulation === REOPENED && t('modals.ticketActions.dialogs.reactivate.reopened'),
          cashToGiveBack(-1),
          moneyElsewhere('reactivate', atTerminal()),
          givenBack > 0 && t('modals.ticketActions.dialogs.reactivate.card', { amount, reopen }),
        ),
        icon: 'refresh-outline',
        iconColor: colors.success,
        confirmText: t('modals.ticketActions.buttons.reactivate'),
        onConfirm: () =>
          run('reactivate', async () => {
            // Called for its exception alone: the sale may have been reactivated elsewhere while
            // the question was open.
            readSale(id, { annule: true });
            if (!(await TicketService.reactivateTicket(id))) throw new Error('Échec de la réactivation');
            tellResult(
              t('modals.ticketActions.dialogs.reactivated.title'),
              t('modals.ticketActions.dialogs.reactivated.message', { numero }),
            );
          }),
      });
    },
  };
}
