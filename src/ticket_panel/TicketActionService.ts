/*
 * Turns a cart into a stored order in three steps: the cart is checked, handed to
 * `TicketFinalizationService`, and the outcome told by toast and callback. A failed check either
 * asks for a table or goes to `onError`. Errors of the storing and errors of what follows it are
 * caught apart, so that a failing success callback is never reported as a failed save. The helpers
 * at the end only derive a text or a yes or no.
 */
import type { CartItem } from '../cart/CartItem';
import { errorText } from '../data/errorText';
import { i18n } from '../i18n/i18n';
import type { Finalisation } from '../payment/finalising/Finalisation';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { DeviceDateError } from '../tickets/DeviceDateError';
import type { Toasts } from '../ui/toasts/ToastContext';

type Callbacks = {
  readonly toast?: Pick<Toasts, 'showSuccess' | 'showError'>;
  /** Asks for the table that is missing. */
  readonly onOpenTableModal?: () => void;
};

/**
 * `action` tells two refusals apart: with "openTableModal" the operator has already been asked for
 * a table, with "none" the `message` still has to reach somebody.
 */
type Validation = {
  readonly isValid: boolean;
  readonly hasItems: boolean;
  readonly hasTable: boolean;
  readonly message: string;
  readonly action: 'none' | 'openTableModal';
};

export type SaveRequest = Pick<
  Finalisation,
  | 'items'
  | 'total'
  | 'tax'
  | 'subtotal'
  | 'cartId'
  | 'currentPendingTicketId'
  | 'montantRemise'
  | 'remiseGlobale'
  | 'note'
  | 'renduMonnaie'
> & {
  /** What was collected so far. */
  readonly paiements?: Finalisation['paiements'];
  readonly tableNumber: string | null;
  readonly tableManagementEnabled?: boolean;
  readonly onSuccess?: (saved: { readonly message: string; readonly actionText: string }) => void;
  readonly onError?: (error: unknown) => void;
  readonly callbacks?: Callbacks | null;
};

/** Once the order is stored, what fails must not look as if it weren't: it would be stored again. */
function afterwards(work: () => void): void {
  try {
    work();
  } catch (error) {
    console.error("Erreur après l'enregistrement du ticket:", error);
  }
}

/** Stores the cart as an order that is paid later: a table's, or one that waits. */
export const TicketActionService = {
  validateTicketForSave(
    items: readonly CartItem[] | null | undefined,
    tableNumber: string | null,
    callbacks: Callbacks | null = null,
    tableManagementEnabled = true,
  ): Validation {
    const hasTable = tableNumber !== null;
    // The common base of the answers; each one spreads it first and then overrides what differs.
    const none = { isValid: true, hasItems: true, hasTable, action: 'none' } as const;
    // Comes before the question of the table, so an empty or missing cart never opens the table
    // dialog.
    if (!items?.length) {
      const message = i18n.t('services.ticketAction.noItems');
      return { ...none, isValid: false, hasItems: false, message };
    }
    // Without table management `hasTable` is false even if a number was passed.
    if (!tableManagementEnabled)
      return { ...none, hasTable: false, message: i18n.t('services.ticketAction.validNoTable') };
    if (hasTable) return { ...none, message: i18n.t('services.ticketAction.valid') };
    // The check itself opens the dialog, so calling it merely to look has a visible effect;
    // without callbacks it only returns the answer.
    callbacks?.onOpenTableModal?.();
    const message = i18n.t('services.ticketAction.openTableModal');
    return { isValid: false, hasItems: true, hasTable, message, action: 'openTableModal' };
  },

  /** Reports through `onSuccess` or `onError`, through neither when it has asked for a table; never throws. */
  async saveTicket({
    tableNumber,
    tableManagementEnabled = true,
    onSuccess,
    onError,
    callbacks = null,
    ...cart
  }: SaveRequest): Promise<void> {
    const {
      isValid,
      message: reason,
      action,
    } = TicketActionService.validateTicketForSave(cart.items, tableNumber, callbacks, tableManagementEnabled);
    if (!isValid) {
      if (action === 'none') onError?.(new Error(reason));
      return;
    }
    // Declared outside the `try` so that the success part can stand after the `catch` and not
    // inside its reach.
    let finalise: Awaited<ReturnType<typeof TicketFinalizationService.finalizeTicket>>;
    try {
      finalise = await TicketFinalizationService.finalizeTicket({
        ...cart,
        paiements: cart.paiements ?? [],
        caisseId: 0,
        tableNumber,
      });
    } catch (error) {
      console.error('Erreur lors de la sauvegarde du ticket:', error);
      // A `DeviceDateError` gets no toast here, but it is logged and passed to `onError` like the
      // others.
      if (!(error instanceof DeviceDateError))
        callbacks?.toast?.showError(
          errorText(error, i18n.t('services.ticketAction.saveError')),
          i18n.t('common.error'),
        );
      onError?.(error);
      return;
    }
    // Table "7" with `bons` at 2 reads as sent to production; the same table with `bons` at 0, or
    // no table, reads as put on hold.
    const actionText = i18n.t(
      tableNumber && finalise.bons > 0
        ? 'services.ticketAction.sentToProduction'
        : 'services.ticketAction.putOnHold',
    );
    const message = i18n.t('services.ticketAction.successMessage', { actionText });
    const saved = { message, actionText };
    // Two separate calls, so that a toast that throws doesn't keep `onSuccess` from being called.
    afterwards(() => callbacks?.toast?.showSuccess(message, i18n.t('common.success')));
    afterwards(() => onSuccess?.(saved));
  },

  // Chosen before anything is stored, so it knows nothing of `bons`: the text after saving can
  // differ from the one on the button.
  getActionText: (hasTable: boolean, tableManagementEnabled = true): string =>
    i18n.t(
      tableManagementEnabled && hasTable
        ? 'services.ticketAction.buttonSendToProduction'
        : 'services.ticketAction.buttonPutOnHold',
    ),

  // Excludes `canPutOnHold`: with items exactly one of the two is true, with an empty list
  // neither.
  canSendToProduction: (items: readonly CartItem[], tableNumber: string | null): boolean =>
    items.length > 0 && tableNumber !== null,

  canPutOnHold: (items: readonly CartItem[], tableNumber: string | null): boolean =>
    items.length > 0 && tableNumber === null,
};
