import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { useWindow } from '../../ui/useWindow';
import { SuccessMark } from './parts/SuccessMark';
import { TIP_COLOR } from './parts/TIP_COLOR';
import { successCard, type Vente } from './successCard';

/** So long a change that is still to be given stays in view once the next sale has begun. */
const CHANGE_MS = 10_000;

const close = () => successCard.set(null);

/** Says that the last sale is stored, and what the guest gets back. The next one can begin below it at once. */
export function AutoFinalizeModal() {
  const vente = useValeurPartagee(successCard);
  return vente && <Card {...vente} />;
}

function Card(vente: Vente) {
  const { montantTotal, renduMonnaie, pourboires } = vente;
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showInfo } = useToast();
  const { width, height } = useWindow();
  const isRefund = montantTotal < 0;
  const change = formatMontant(renduMonnaie, { position: 'prefixe' });
  const goOn = useEffectEvent(() => {
    close();
    const label = t('ticket.components.autoFinalizeModal.change');
    if (renduMonnaie > 0) showInfo('', `${label} ${change}`, { duration: CHANGE_MS, survivesLogout: true });
  });
  // Whoever sees nothing of a scan makes it once more.
  useEffect(() => platform.keys.onCode(() => goOn()), []);
  useEffect(() => {
    if (vente.autoCloseDelay === null) return;
    const timer = setTimeout(close, vente.autoCloseDelay);
    return () => clearTimeout(timer);
  }, [vente]);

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
      onClose={close}
      level="success"
      onEachPress={(pressed) => {
        if (pressed.closest('[data-level=success]')) close();
        else goOn();
        // Whoever presses beside everything closes what lies on top.
        return !pressed.matches('[data-testid=backdrop]');
      }}
      width={600}
      share={0.9}
      showCloseButton={false}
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
        {pourboires > 0
          ? amount('heart', t('ticket.components.autoFinalizeModal.tip'), pourboires, TIP_COLOR)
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
