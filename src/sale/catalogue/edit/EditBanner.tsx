/*
 * Shows a strip while the edit mode is active and nothing otherwise. Its text follows the move
 * source in the shared mode state, and its button dispatches EXIT. The reducer then drops an open
 * request and a begun move, but keeps the edits that are still pending.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../i18n/useTranslation';
import { Button } from '../../../ui/Button';
import { Text } from '../../../ui/Text';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import { useCatalogEditMode } from './useCatalogEditMode';

/** Says over the sale that taps edit the catalogue now, and leads back to selling. */
export function EditBanner() {
  const { t } = useTranslation();
  const { primary, onPrimary } = useTheme().colors;
  const { state, dispatch } = useCatalogEditMode();
  const { active, moveSource } = state;
  if (!active) return null;
  // Three texts are possible: the general one without a move, one for moving a screen, and one
  // shared by articles and sub-screens, whose sources both carry a boutonId.
  const text = !moveSource
    ? t('cashier.editMode.banner')
    : t(moveSource.kind === 'ecran' ? 'cashier.editMode.movingEcranBanner' : 'cashier.editMode.movingBanner');
  return (
    <View role="status" style={[styles.banner, { backgroundColor: primary }]}>
      <Text variant="hint" color={onPrimary} style={styles.text}>
        {text}
      </Text>
      <Button
        size="sm"
        variant="surface"
        title={t('cashier.editMode.done')}
        onPress={() => dispatch({ type: 'EXIT' })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  text: { flex: 1 },
});
