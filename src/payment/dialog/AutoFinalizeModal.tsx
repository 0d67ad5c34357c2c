import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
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
import { UNTIL_READ } from '../../ui/toasts/UNTIL_READ';
import { useToast } from '../../ui/toasts/useToast';
import { useBesideArticles } from '../../ui/useBesideArticles';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { useWindow } from '../../ui/useWindow';
import { SuccessMark } from './parts/SuccessMark';
import { TIP_COLOR } from './parts/TIP_COLOR';
import { successCard, type Vente } from './successCard';

/** So long a change that is still to be given stays in view once the next sale has begun. */
const CHANGE_MS = 10_000;

const close = () => successCard.set(null);

/** Says that the last sale is stored, and what the guest gets back. The next one can begin beside it at once. */
export function AutoFinalizeModal() {
  const vente = useValeurPartagee(successCard);
  const changeNotice = useRef('');
  return vente && <Card vente={vente} changeNotice={changeNotice} />;
}

function Card({ vente, changeNotice }: { vente: Vente; changeNotice: RefObject<string> }) {
  const { montantTotal, renduMonnaie, pourboires, autoCloseDelay } = vente;
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, height, isWide } = useWindow();
  const place = useBesideArticles();
  const { showInfo, removeToast } = useToast();
  const isRefund = montantTotal < 0;
  const goOn = useEffectEvent(() => {
    close();
    if (renduMonnaie <= 0) return;
    const options = autoCloseDelay === null ? UNTIL_READ : { duration: CHANGE_MS, survivesLogout: true };
    const label = t('ticket.components.autoFinalizeModal.change');
    const change = formatMontant(renduMonnaie, { position: 'prefixe' });
    changeNotice.current = showInfo('', `${label} ${change}`, options);
  });
  // Whoever sees nothing of a scan makes it once more.
  useEffect(() => platform.keys.onCode(() => goOn()), []);
  // Who has taken the next guest's money has given the last one's change: under this card it would pass for its own.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each sale
  useEffect(() => removeToast(changeNotice.current), [vente]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each sale has its own time
  useEffect(() => {
    if (autoCloseDelay === null) return;
    const timer = setTimeout(close, autoCloseDelay);
    return () => clearTimeout(timer);
  }, [vente]);

  const markSize = isWide || width <= 420 || height <= 760 ? 110 : 130;
  // With a tip or a change below it, it would push the card over the keypad.
  const hidesMark = isWide && height < 800 && (pourboires > 0 || renduMonnaie > 0);
  // Money is the largest, and stays on one line beside the articles.
  const fontSize = isWide ? Math.min(60, width / 21) : 28;
  const amount = (icon: string, label: string, montant: number, color: string) => (
    <View style={[styles.amount, { backgroundColor: tint(color) }]}>
      <View style={styles.label}>
        <Icon name={icon} size={isWide ? 26 : 18} color={color} />
        <Text style={{ fontSize: isWide ? 24 : 15 }}>{label}</Text>
      </View>
      <Text color={color} numberOfLines={1} style={[styles.value, { fontSize, lineHeight: fontSize * 1.2 }]}>
        {formatMontant(montant, { position: 'prefixe' })}
      </Text>
    </View>
  );

  return (
    <Dialog
      visible
      onClose={close}
      level="success"
      onPressBeside={(pressed) => {
        goOn();
        // Whoever presses beside everything closes what lies on top.
        return !pressed.matches('[data-testid=backdrop]');
      }}
      {...place}
      width={600}
      showCloseButton={false}
    >
      <View role="status" style={styles.card}>
        {hidesMark ? null : <SuccessMark size={markSize} />}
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
