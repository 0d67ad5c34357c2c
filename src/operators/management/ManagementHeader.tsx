import { StyleSheet } from 'react-native';
import { CatalogLockBadge } from '../../ui/settings/CatalogLockBadge';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { spacing } from '../../ui/theme/spacing';

type Props = SubPageProps & { title: string; subtitle: string };

/** A page without a way back stands in a frame that has a title of its own. */
export function ManagementHeader({ onNavigateBack, ...header }: Props) {
  if (!onNavigateBack) return <CatalogLockBadge style={styles.badge} />;
  return <SettingsScreenHeader {...header} showCatalogLock showBackButton onBack={onNavigateBack} />;
}

const styles = StyleSheet.create({ badge: { marginLeft: spacing.md, marginTop: spacing.md } });
