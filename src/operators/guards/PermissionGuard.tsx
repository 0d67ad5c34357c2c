import { type ReactNode, useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { type Act, ChangeRightContext } from '../../ui/ChangeRightContext';
import { Text } from '../../ui/Text';
import { AuthService } from '../AuthService';
import type { PermissionCode } from '../PermissionCode';
import { AccessRefused } from './AccessRefused';
import type { Requirements } from './Requirements';
import { useAccess } from './useAccess';

type Props = Requirements & {
  /** What it takes besides to change something on the page, or to create something. */
  rights?: Readonly<Partial<Record<Act, PermissionCode>>>;
  children?: ReactNode;
  /** Stands in place of the refusal page. */
  fallbackComponent?: ReactNode;
  /** False shows nothing at all to those who may not see the page. */
  showError?: boolean;
};

/**
 * A whole page for those who may see it; the others learn what they lack. Who loses the right while the page is open
 * goes on reading it, and changes nothing more.
 */
export function PermissionGuard({
  children,
  fallbackComponent,
  showError = true,
  rights,
  ...requirements
}: Props) {
  const { t } = useTranslation();
  const access = useAccess(requirements);
  const { requiredPermission } = requirements;
  const mayChange = useCallback(
    (act: Act = 'change') =>
      [requiredPermission, rights?.[act]].every((code) => !code || AuthService.hasPermission(code)),
    [requiredPermission, rights],
  );
  switch (access) {
    case 'allowed':
      return <ChangeRightContext value={mayChange}>{children}</ChangeRightContext>;
    case 'loading':
      return (
        <View style={styles.waiting}>
          <Text>{t('access.checking')}</Text>
        </View>
      );
    case 'refused':
      return fallbackComponent ?? (showError ? <AccessRefused {...requirements} /> : null);
  }
}

const styles = StyleSheet.create({
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
