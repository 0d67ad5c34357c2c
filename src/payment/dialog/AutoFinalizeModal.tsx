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
import type { ToastOptions } from '../../ui/toasts/ToastContext';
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

/** Who has sold so often since has given the older ones back long ago. */
const MOST_CHANGES = 3;

/** The last changes that nobody has read yet, the newest first, and the notice that tells them. */
type Unread = RefObject<{ readonly notice: string; readonly amounts: readonly string[] } | null>;

const close = () => successCard.set(null);

/** Says that the last sale is stored, and what the guest gets back. The next one can begin beside it at once. */
export function AutoFinalizeModal() {
  const vente = useValeurPartagee(successCard);
  const unread: Unread = useRef(null);
  return vente && <Card vente={vente} unread={unread} />;
}

/** Keeps a change in view beside the next sale. Those that stay until they are read share one notice. */
function useChangeNotice(unread: Unread) {
  const { t } = useTranslation();
  const { showInfo, removeToast } = useToast();
  return ({ renduMonnaie, autoCloseDelay }: Vente) => {
    const tell = (amounts: readonly string[], options: ToastOptions) =>
      showInfo('', `${t('ticket.components.autoFinalizeModal.change')} ${amounts.join(' · ')}`, options);
    // Each on one line.
    const amount = formatMontant(renduMonnaie, { position: 'prefixe' }).replaceAll(' ', '\u00a0');
    if (autoCloseDelay !== null) return void tell([amount], { duration: CHANGE_MS, survivesLogout: true });
    if (unread.current) removeToast(unread.current.notice);
    const amounts = [amount, ...(unread.current?.amounts ?? [])].slice(0, MOST_CHANGES);
    const onClose = () => {
      unread.current = null;
    };
    unread.current = { amounts, notice: tell(amounts, { ...UNTIL_READ, onClose }) };
  };
}

function Card({ vente, unread }: { vente: Vente; unread: Unread }) {
  const { montantTotal, renduMonnaie, pourboires, autoCloseDelay } = vente;
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, height, isWide } = useWindow();
  const place = useBesideArticles();
  const keepChange = useChangeNotice(unread);
  const isRefund = montantTotal < 0;
  const goOn = useEffectEvent(() => {
    close();
    if (renduMonnaie > 0) keepChange(vente);
  });
  // Whoever sees nothing of a scan makes it once more.
  useEffect(() => platform.keys.onCode(() => goOn()), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each sale has its own time
  useEffect(() => {
    if (autoCloseDelay === null) return;
    const timer = setTimeout(close, autoCloseDelay);
    return () => clearTimeout(timer);
  }, [vente]);

  const markSize = isWide || width <= 420 || height <= 760 ? 110 : 130;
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
