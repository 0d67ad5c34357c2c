/*
 * Draws the refusal page: a lock, a title, a message and a line for each single requirement that
 * was given. The permission and the group are looked up through UserService to show their names,
 * while the level is shown as it came. Required lists of permissions or groups get no line, so
 * such a refusal shows the general message alone.
 */
import { StyleSheet, View } from 'react-native';
import { answerOr } from '../../data/answerOr';
import { useTranslation } from '../../i18n/useTranslation';
import { Card } from '../../ui/Card';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { UserService } from '../UserService';
import type { Requirements } from './Requirements';

/**
 * A code that no permission has as its id is shown as it stands.
 */
function permissionName(code: string): string {
  return answerOr(code, 'Erreur lors de la récupération du nom de permission:', () => {
    return UserService.getAllPermissions().find(({ id }) => id === code)?.nom ?? code;
  });
}

/**
 * Like permissionName, this falls back on what it was given, here the id of the group.
 */
function groupName(groupId: string): string {
  return answerOr(groupId, 'Erreur lors de la récupération du nom de groupe:', () => {
    return UserService.getGroupById(groupId)?.nom ?? groupId;
  });
}

/** Tells an operator what it would take to see the page. */
export function AccessRefused({ requiredPermission, requiredGroup, requiredLevel }: Requirements) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // A requirement that wasn't given leaves an empty value here, which draws nothing below. The
  // level is compared with undefined because a level of 0 is a requirement too and keeps its line.
  const needed = [
    requiredPermission && t('access.refused.permission', { permission: permissionName(requiredPermission) }),
    requiredGroup && t('access.refused.group', { group: groupName(requiredGroup) }),
    requiredLevel !== undefined && t('access.refused.level', { level: requiredLevel }),
  ];
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <Card style={styles.card}>
        <Icon name="lock-closed" size={48} color={colors.error} />
        <Text variant="h3" role="heading">
          {t('access.refused.title')}
        </Text>
        <Text color={colors.textSecondary} style={styles.centred}>
          {t('access.refused.message')}
        </Text>
        {needed.map((line) =>
          line ? (
            <Text key={line} variant="bodySmall" color={colors.textSecondary} style={styles.needed}>
              {line}
            </Text>
          ) : null,
        )}
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  card: { width: '100%', maxWidth: 400, alignItems: 'center', gap: spacing.snug, padding: spacing.lg },
  centred: { textAlign: 'center' },
  needed: { textAlign: 'center', fontStyle: 'italic' },
});
