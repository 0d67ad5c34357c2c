import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { operatorName } from '../operators/operatorName';
import { Button } from '../ui/Button';
import { QuilloraMark } from '../ui/QuilloraMark';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

export type MainLayoutProps = {
  /** Logs the operator out. */
  onNavigateToLogin: () => void;
  /** Deletes everything that the register has stored. */
  onResetData: () => Promise<void>;
  /** Rises when the operator was logged out from outside: whoever shows the operator asks again. */
  operatorRevision: number;
};

/** The frame around all that a logged-in operator does. */
export function MainLayout({ onNavigateToLogin }: MainLayoutProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const operator = AuthService.getCurrentUser();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <QuilloraMark size={96} color={colors.primary} />
      {operator ? <Text variant="h2">{operatorName(operator)}</Text> : null}
      <Button
        title={t(operator ? 'topBar.user.logout' : 'topBar.user.login')}
        icon="log-out-outline"
        variant="surface"
        size="lg"
        onPress={onNavigateToLogin}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24, padding: 24 },
});
