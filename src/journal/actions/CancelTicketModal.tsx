/*
 * Asks for the reason of a cancellation and hands it to the caller, without cancelling anything
 * itself. The operator picks one of the fixed reasons or types another one, and both pieces of
 * state are reduced on each render to the one text that reaches onConfirm. As long as that text is
 * missing or empty, the confirm button stays disabled.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Notice } from '../../ui/Notice';
import { RadioCard } from '../../ui/RadioCard';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';

/** The texts are stored with the ticket, in French whatever the operator reads. */
const REASONS = [
  { icon: 'keypad-outline', key: 'entryError', motif: 'Erreur de saisie' },
  { icon: 'person-remove-outline', key: 'clientCancelled', motif: 'Client a annulé' },
  { icon: 'card-outline', key: 'paymentError', motif: 'Erreur de paiement' },
  { icon: 'copy-outline', key: 'duplicateTicket', motif: 'Ticket en double' },
  { icon: 'ellipsis-horizontal-outline', key: 'other', motif: null },
] as const;

type Props = {
  ticketNumero: string;
  /** What goes back to the guest's card. */
  cardRefund: number;
  /**
   * Shared by the cancel button and the dialog's own way of closing; no reason is passed on.
   */
  onClose: () => void;
  /** Given the reason; the caller hides the dialog. */
  onConfirm: (motif: string) => void;
};

/** Asks why a sale is cancelled. */
export function CancelTicketModal({ ticketNumero, cardRefund, onClose, onConfirm }: Props) {
  const { t } = useTranslation();
  // Holds the entry of REASONS itself, so the cards find the chosen one by identity. It starts as
  // null: no reason is preselected, and the operator has to pick one.
  const [chosen, setChosen] = useState<(typeof REASONS)[number] | null>(null);
  // Kept apart from the choice, so that what was typed under "other" is still there after a look
  // at another reason.
  const [detail, setDetail] = useState('');
  // Null without a choice, the fixed text where the entry has one, else the trimmed detail. Typing
  // " Doublon " gives "Doublon"; typing only spaces gives an empty text, which is falsy like null
  // and so can't be confirmed.
  const motif = chosen && (chosen.motif ?? detail.trim());
  return (
    <Dialog
      visible
      closeOnBackdrop={false}
      onClose={onClose}
      title={t('modals.cancelTicket.title', { numero: ticketNumero })}
      actions={
        <AnswerButtons
          cancel={t('common.cancel')}
          onCancel={onClose}
          confirm={t('modals.ticketActions.buttons.confirmCancel')}
          onConfirm={() => motif && onConfirm(motif)}
          disabled={!motif}
          variant="danger"
        />
      }
    >
      <View style={styles.content}>
        <Notice tone="error" text={t('modals.cancelTicket.warning')} />
        {cardRefund > 0 ? (
          <Notice text={t('modals.cancelTicket.cardRefund', { amount: formatMontant(cardRefund) })} />
        ) : null}
        <Text role="heading" variant="row">
          {t('modals.cancelTicket.reasonLabel')}
        </Text>
        {REASONS.map((reason) => (
          <RadioCard
            key={reason.key}
            icon={reason.icon}
            label={t(`modals.cancelTicket.reasons.${reason.key}`)}
            isChosen={reason === chosen}
            onPress={() => setChosen(reason)}
          />
        ))}
        {chosen?.key === 'other' ? (
          <TextField
            multiline
            numberOfLines={3}
            autoFocus
            spellCheck={false}
            label={t('modals.cancelTicket.detailLabel')}
            placeholder={t('modals.cancelTicket.detailPlaceholder')}
            value={detail}
            onChangeText={setDetail}
          />
        ) : null}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.sm } });
