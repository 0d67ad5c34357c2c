/*
 * Lets the operator pick one payment of a stored sale and a mode for it, then has TicketService
 * book the change. Both picks are kept as ids and looked up again on each render, with fallbacks,
 * so that something sensible is marked before anything is pressed. A success goes to onSuccess,
 * and a failure is shown by the message dialog inside this one. Closing is left to the caller in
 * either case.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { modesProposes } from '../../payment/dialog/modesProposes';
import { TicketService } from '../../tickets/TicketService';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { RadioCard } from '../../ui/RadioCard';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useOneAtATime } from '../../ui/useOneAtATime';
import type { PreviewTicket } from '../preview/PreviewTicket';

/**
 * onSuccess gets the id of the payment that was changed, not that of its new mode.
 */
type Props = { ticket: PreviewTicket; onClose: () => void; onSuccess: (paiementId: string) => void };

/** Books one payment of a sale under another payment mode. */
export function ChangePaymentModeModal({ ticket, onClose, onSuccess }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError, messageDialog } = useMessageDialog();
  const modes = useRemembered(modesProposes);
  // Null means that nothing was pressed yet; the card marked at first comes from the fallbacks
  // below, not from this state.
  const [paiementId, setPaiementId] = useState<string | null>(null);
  const [modeId, setModeId] = useState<string | null>(null);
  const { isRunning, run } = useOneAtATime();

  // Lines of type "retour" and amounts of zero or less can't be chosen. A payment of 50 with 17.50
  // of change, once moved to the card, is stored as 32.50 and 0; only the 32.50 is offered then.
  const paiements = ticket.paiements.filter(
    ({ typePaiement, montant }) => typePaiement !== 'retour' && montant > 0,
  );
  // The first payment stands in until one is pressed, or when the pressed one has left the list.
  // This is undefined only for an empty list, which save answers with an error.
  const paiement = paiements.find(({ id }) => id === paiementId) ?? paiements[0];
  // Undefined for a missing id as well as for a mode that is not among those offered, so each
  // caller needs its own fallback.
  const modeOf = (id: string | null | undefined) => modes.find((mode) => mode.id === id);
  // A pressed mode wins, and stays when another payment is pressed afterwards. Until then the mark
  // follows the mode of the payment, and falls to the first mode offered when that one is not in
  // the list.
  const mode = modeOf(modeId) ?? modeOf(paiement?.modePaiementId) ?? modes[0];

  // Started through run, whose isRunning also reaches the buttons. Both checks come first because
  // the lists may be empty while the confirm button can still be pressed.
  async function save(): Promise<void> {
    if (!paiement) return showError(t('modals.changePaymentMode.errors.noPayment'));
    if (!mode) return showError(t('modals.changePaymentMode.errors.noMode'));
    const change = { ticketId: ticket.id, paiementId: paiement.id, newModePaiementId: mode.id };
    const answer = await TicketService.changeTicketPaymentMode(change);
    // The id is that of the payment sent, even if the operator has pressed another card while the
    // answer was awaited. An empty error text gives way to the general message.
    if (answer.success) onSuccess(paiement.id);
    else showError(answer.error || t('modals.changePaymentMode.errors.changeFailed'));
  }

  return (
    <Dialog
      visible
      onClose={onClose}
      width={520}
      title={t('modals.changePaymentMode.title')}
      closeLabel={t('modals.changePaymentMode.close')}
      actions={
        <AnswerButtons
          cancel={t('modals.changePaymentMode.buttons.cancel')}
          onCancel={onClose}
          confirm={t('modals.changePaymentMode.buttons.confirm')}
          onConfirm={() => run(save)}
          running={isRunning}
        />
      }
    >
      <View style={styles.content}>
        <Text role="heading" variant="row">
          {t('modals.changePaymentMode.sections.paymentToChange')}
        </Text>
        {paiements.map((own, place) => {
          // Payments can be booked under a mode that is no longer offered; these have no name here
          // and get the text for an undefined mode.
          const libelle = modeOf(own.modePaiementId)?.libelle;
          return (
            <RadioCard
              key={own.id}
              label={t('modals.changePaymentMode.paymentItem', { index: place + 1 })}
              amount={formatMontant(own.montant)}
              detail={
                libelle
                  ? t('modals.changePaymentMode.currentMode', { libelle })
                  : t('modals.changePaymentMode.currentModeUndefined')
              }
              isChosen={own === paiement}
              onPress={() => setPaiementId(own.id)}
            />
          );
        })}
        {paiements.length === 0 ? (
          <Text color={colors.textSecondary}>{t('modals.changePaymentMode.emptyPayments')}</Text>
        ) : null}
        <Text role="heading" variant="row" style={styles.second}>
          {t('modals.changePaymentMode.sections.newMode')}
        </Text>
        {modes.map((own) => (
          <RadioCard
            key={own.id}
            icon={own.icone}
            library={own.library}
            label={own.libelle}
            isChosen={own === mode}
            onPress={() => setModeId(own.id)}
          />
        ))}
        {modes.length === 0 ? (
          <Text color={colors.textSecondary}>{t('modals.changePaymentMode.emptyModes')}</Text>
        ) : null}
      </View>
      {messageDialog}
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.sm }, second: { marginTop: spacing.sm } });
