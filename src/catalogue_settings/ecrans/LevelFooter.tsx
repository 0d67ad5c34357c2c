/*
 * Offers the acts on a level while nothing is being selected: adding a folder, adding articles,
 * changing the order and starting the selection. It writes nothing itself; the first three ask the
 * caller to open a dialog by its kind, the last calls onSelect.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { OpenDialog } from './LevelDialogs';

type Props = {
  /**
   * Holds for all the buttons at once, the one that starts the selection included.
   */
  disabled: boolean;
  /**
   * On a phone the button for the order is left out, so the 'order' dialog isn't reached from this
   * footer.
   */
  isPhone: boolean;
  onOpen: (dialog: OpenDialog) => void;
  onSelect: () => void;
};

/** What can be added to a level, and the ways to change it as a whole. */
export function LevelFooter({ disabled, isPhone, onOpen, onSelect }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Shared by the buttons so that they look alike and are disabled together. The const assertion
  // keeps 'surface' and 'sm' as literal types instead of widening them to string.
  const look = { variant: 'surface', size: 'sm', disabled, style: styles.button } as const;
  return (
    <View style={[styles.footer, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <Button
        {...look}
        icon="add"
        title={t('settings.ecrans.footer.addSubScreen')}
        onPress={() => onOpen({ kind: 'newFolder' })}
      />
      <Button
        {...look}
        icon="add"
        title={t('settings.ecrans.footer.addArticle')}
        onPress={() => onOpen({ kind: 'newArticles' })}
      />
      {isPhone ? null : (
        <Button
          {...look}
          icon="swap-vertical-outline"
          title={t('settings.ecrans.footer.reorder')}
          onPress={() => onOpen({ kind: 'order' })}
        />
      )}
      <Button {...look} icon="create-outline" title={t('common.edit')} onPress={onSelect} />
    </View>
  );
}

const styles = StyleSheet.create({
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: spacing.sm,
    padding: spacing.snug,
    borderTopWidth: 1,
  },
  button: { paddingHorizontal: spacing.sm },
});
