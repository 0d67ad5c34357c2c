import { type ReactNode, useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { ChangeRightContext } from '../../ui/ChangeRightContext';
import { Text } from '../../ui/Text';
import { AuthService } from '../AuthService';
import { AccessRefused } from './AccessRefused';
import type { Requirements } from './Requirements';
import { useAccess } from './useAccess';

type Props = Requirements & {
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
export function PermissionGuard({ children, fallbackComponent, showError = true, ...requirements }: Props) {
  const { t } = useTranslation();
  const access = useAccess(requirements);
  const { requiredPermission } = requirements;
  const mayChange = useCallback(
    () => requiredPermission === undefined || AuthService.hasPermission(requiredPermission),
    [requiredPermission],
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
