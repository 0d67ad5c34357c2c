import { useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePaiement } from '../../cart/paiements/usePaiement';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { tapGuard } from '../../ui/layers/tapGuard';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { SuccessMark } from './parts/SuccessMark';
import { TIP_COLOR } from './parts/TIP_COLOR';
import { successCard } from './successCard';

type Props = {
  visible: boolean;
  /** Called when the delay has passed, when the operator taps beside the card, and when the operator leaves. */
  onClose: () => void;
  /** Negative for a refund. */
  montantTotal: number;
  renduMonnaie?: number;
  /** Milliseconds; null keeps the card open. */
  autoCloseDelay?: number | null;
  /** The next sale is in view behind it: a tap there begins it. */
  passesPress?: boolean;
};

/** Says that the sale is stored, and what the guest gets back. */
export function AutoFinalizeModal({ visible, ...card }: Props) {
  return visible ? <Card {...card} /> : null;
}

function Card({
  onClose,
  montantTotal,
  renduMonnaie = 0,
  autoCloseDelay = 10_000,
  passesPress = false,
}: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, height } = useWindow();
  const { totalPourboires } = usePaiement();
  const isRefund = montantTotal < 0;
  const close = useEffectEvent(onClose);
  useLayoutEffect(() => successCard.show(() => close(), renduMonnaie > 0), [renduMonnaie]);
  useEffect(() => {
    if (autoCloseDelay === null) return;
    // A finger that is down beside it means the next sale: that tap would go with the card.
    const end = () => {
      if (tapGuard.isPressing()) timer = setTimeout(end, 50);
      else close();
    };
    let timer = setTimeout(end, autoCloseDelay);
    return () => clearTimeout(timer);
  }, [autoCloseDelay]);

  const isCompact = width <= 768;
  const markSize = width <= 420 || height <= 760 ? 110 : isCompact ? 130 : 200;
  const amount = (icon: string, label: string, montant: number, color: string) => (
    <View style={[styles.amount, { backgroundColor: tint(color) }]}>
      <View style={styles.label}>
        <Icon name={icon} size={isCompact ? 18 : 26} color={color} />
        <Text style={{ fontSize: isCompact ? 15 : 24 }}>{label}</Text>
      </View>
      <Text
        color={color}
        numberOfLines={1}
        style={[styles.value, { fontSize: isCompact ? 28 : 60, lineHeight: isCompact ? 34 : 68 }]}
      >
        {formatMontant(montant, { position: 'prefixe' })}
      </Text>
    </View>
  );

  return (
    <Dialog
      visible
      onClose={onClose}
      width={600}
      share={0.9}
      showCloseButton={false}
      passesPress={passesPress}
    >
      <View role="status" style={styles.card}>
        <SuccessMark size={markSize} />
        <Text variant="h3" style={styles.title}>
          {t(`ticket.components.autoFinalizeModal.${isRefund ? 'refundDone' : 'paymentDone'}`)}
        </Text>
        {amount(
          isRefund ? 'arrow-back' : 'checkmark',
          t(`ticket.components.autoFinalizeModal.${isRefund ? 'totalRefunded' : 'totalPaid'}`),
          Math.abs(montantTotal),
          colors.success,
        )}
        {totalPourboires > 0
          ? amount('heart', t('ticket.components.autoFinalizeModal.tip'), totalPourboires, TIP_COLOR)
          : null}
        {renduMonnaie > 0
          ? amount(
              'arrow-undo',
              t('ticket.components.autoFinalizeModal.change'),
              renduMonnaie,
              colors.warning,
            )
          : null}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: spacing.snug, paddingTop: spacing.md },
  title: { textAlign: 'center' },
  amount: {
    alignSelf: 'stretch',
    alignItems: 'center',
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: corners.card,
  },
  label: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  value: { fontWeight: '700' },
});
