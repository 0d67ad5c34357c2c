import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { TestResult } from './useTpeSettings';

type Props = {
  onSave: () => void;
  onTest: () => void;
  /** The test only asks whether the terminal is there. */
  isPing?: boolean;
  isTesting: boolean;
  result: TestResult | null;
};

/** Saves the terminal's settings and tries them. */
export function TestCard({ onSave, onTest, isPing = false, isTesting, result }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const ink = result?.success ? colors.success : colors.error;
  return (
    <Card style={styles.card}>
      <View style={styles.buttons}>
        <Button
          icon="save-outline"
          title={t('settings.tpeSettings.save')}
          onPress={onSave}
          style={styles.button}
        />
        <Button
          variant="surface"
          icon={isPing ? 'wifi-outline' : 'pulse-outline'}
          title={t(`settings.tpeSettings.${isPing ? 'ping' : 'test'}`)}
          loading={isTesting}
          loadingTitle={t(`settings.tpeSettings.${isPing ? 'pinging' : 'testing'}`)}
          onPress={onTest}
          style={styles.button}
        />
      </View>
      {result ? (
        <View role="status" style={[styles.result, { borderColor: ink }]}>
          <Icon name={result.success ? 'checkmark-circle' : 'close-circle'} size={20} color={ink} />
          <Text variant="hint" color={ink} style={styles.message}>
            {result.message}
          </Text>
        </View>
      ) : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.snug },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
  button: { flexGrow: 1 },
  result: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.snug,
    borderWidth: 1,
    borderRadius: corners.control,
  },
  message: { flex: 1 },
});
