import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../data/money/formatMontant';
import { useTranslation } from '../i18n/useTranslation';
import { NotYet } from '../ui/NotYet';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';
import { useTicketState } from './cart/useTicketState';
import { EarlyRail } from './EarlyRail';
import { useActionRailConfig } from './rail/useActionRailConfig';

type Props = {
  onNavigateToSettings: () => void;
  /** Logs the operator out, after a question when the cart isn't empty. */
  onNavigateToLogin: () => void;
  /** Logs the operator out without a question. */
  onAutoLogout: () => void;
  railOpen: boolean;
  /** Whether the sale is what the operator sees. */
  actif: boolean;
  /** Rises whenever the operator comes here straight from the settings. */
  retourParametres: number;
};

/** Will sell. For now it only tells what the article search has put into the cart. */
export function CashierScreen({ railOpen }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isWide } = useWindow();
  const { itemCount: count, total } = useTicketState();
  const { active, side, shortcuts } = useActionRailConfig();
  return (
    <View style={[styles.screen, { flexDirection: side === 'left' ? 'row-reverse' : 'row' }]}>
      <View style={styles.sale}>
        <NotYet icon="bag-handle-outline" text={t('notYet.sale')} />
        <Text role="status" color={colors.textSecondary} style={styles.cart}>
          {t('notYet.cart', { count, total: formatMontant(total) })}
        </Text>
      </View>
      {isWide && active && railOpen ? <EarlyRail shortcuts={shortcuts} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  sale: { flex: 1 },
  cart: { padding: 24, textAlign: 'center' },
});
