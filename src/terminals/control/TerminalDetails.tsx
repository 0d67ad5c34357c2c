/*
 * Turns one reading of the terminal into labelled lines of text. The status fields named in a
 * table come first, translated, with the driver's raw word behind them in brackets; then whatever
 * is filled in of terminal id, address and port. Without a status one fixed sentence stands for
 * everything, and a status that yields no line at all is shown as raw JSON.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { useTheme } from '../../ui/theme/useTheme';
import type { TerminalReading } from './readTerminal';

const STATUSES = {
  connectionStatus: 'modals.tpeControl.details.connection',
  transactionStatus: 'modals.tpeControl.details.transaction',
  managementStatus: 'modals.tpeControl.details.session',
} as const;

/** What the driver knows of the terminal, in words and as the driver says it. */
export function TerminalDetails({ reading }: { reading: TerminalReading | null }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // A null reading leaves all four undefined, and so ends in the same sentence as a reading
  // without a status.
  const { status, terminalId, ipAddress, port } = reading ?? {};
  if (!status) return <Text>{t('modals.tpeControl.details.noDetail')}</Text>;

  const lines: { readonly label: string; readonly value: string; readonly technical?: string }[] = [];
  for (const [field, label] of Object.entries(STATUSES)) {
    // A field that the driver leaves out gets no line, whereas one given as null becomes '' below
    // and is shown as unknown.
    if (!(field in status)) continue;
    const own = String(status[field] ?? '');
    lines.push({
      label: t(label),
      value: own
        ? t(`modals.tpeControl.${field}.${own.toUpperCase()}`, { defaultValue: own })
        : t('modals.tpeControl.statusUnknownFallback'),
      technical: own || 'UNKNOWN',
    });
  }
  if (terminalId) lines.push({ label: t('modals.tpeControl.details.terminalId'), value: terminalId });
  if (ipAddress) lines.push({ label: t('modals.tpeControl.details.ip'), value: ipAddress });
  if (port) lines.push({ label: t('modals.tpeControl.details.port'), value: port });
  if (lines.length === 0) return <Text numberOfLines={2}>{JSON.stringify(status)}</Text>;
  return (
    <View>
      {lines.map(({ label, value, technical }) => (
        <Text key={label}>
          {label}
          <Text style={styles.value}>{value}</Text>
          {technical ? <Text variant="hint" color={colors.textSecondary}>{` (${technical})`}</Text> : null}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ value: { fontWeight: '600' } });
