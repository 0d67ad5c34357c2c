import type { ReactNode } from 'react';
import { cartOperation } from '../cart/operation/cartOperation';
import { paiementActions } from '../cart/paiements/paiementStore';
import { ticketStore } from '../cart/ticketStore';
import { useTicketSelector } from '../cart/useTicketSelector';
import { errorText } from '../data/errorText';
import type { ModePaiement } from '../data/records';
import { useTranslation } from '../i18n/useTranslation';
import { EncaissementModal } from '../payment/dialog/EncaissementModal';
import { DeviceDateError } from '../tickets/DeviceDateError';
import { useToast } from '../ui/toasts/useToast';
import { effectuerPaiementRapide } from './operation/effectuerPaiementRapide';
import { useWhileAtTable } from './table/useWhileAtTable';

type Options = {
  readonly showError: (message: string) => void;
  readonly onDateError: () => void;
  /** The sale is stored, and the cart is empty. */
  readonly onPaid: () => void;
  /** The operator wants to split the bill instead; the payment dialog has closed. */
  readonly onSeparer: () => void;
};

type Payment = {
  readonly isPaying: boolean;
  /** With a mode, its payment starts by itself. */
  readonly openPayment: (mode?: ModePaiement | null) => void;
  /**
   * `isBrief` says how it went in a toast, and the next sale begins at once. True when the payment dialog has to go on.
   */
  readonly payQuickly: (isBrief?: boolean) => Promise<boolean>;
  /** To be drawn somewhere in the screen. */
  readonly paymentDialog: ReactNode;
};

/** Both ways to have the open cart paid: the payment dialog, and one tap. */
export function useCartPayment(options: Options): Payment {
  const { showError, onDateError, onPaid, onSeparer } = options;
  const { t } = useTranslation();
  const toast = useToast();
  const [opening, setOpening] = useWhileAtTable<{ readonly mode: ModePaiement | null }>();
  const currentPendingTicketId = useTicketSelector((cart) => cart.currentPendingTicketId);

  function openPayment(mode: ModePaiement | null = null): void {
    const { hasItems, total } = ticketStore.getSnapshot();
    if (!hasItems || cartOperation.isRunning()) return;
    paiementActions.setMontantTotal(total);
    setOpening({ mode });
  }

  async function payQuickly(isBrief = false): Promise<boolean> {
    const paiement = await effectuerPaiementRapide(isBrief);
    const tellError = isBrief ? toast.showError : showError;
    if (paiement?.issue === 'paye') {
      if (isBrief) toast.showSuccess(t('cashier.messages.ticketFinalized'));
      onPaid();
    } else if (paiement?.issue === 'dialogue') openPayment(paiement.mode);
    else if (paiement?.issue === 'sansMode') tellError(t('cashier.errors.noPaymentMode'));
    else if (paiement?.error instanceof DeviceDateError) onDateError();
    else if (paiement) tellError(errorText(paiement.error, t('cashier.errors.paymentFailed')));
    return paiement?.issue === 'dialogue';
  }

  const paymentDialog = (
    <EncaissementModal
      visible={opening !== null}
      currentPendingTicketId={currentPendingTicketId}
      initialPaymentMode={opening?.mode}
      onDateError={onDateError}
      onClose={() => setOpening(null)}
      onSeparer={() => {
        setOpening(null);
        onSeparer();
      }}
      onValidate={() => {
        setOpening(null);
        onPaid();
      }}
    />
  );
  return { isPaying: opening !== null, openPayment, payQuickly, paymentDialog };
}
