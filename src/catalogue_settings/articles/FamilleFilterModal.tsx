/*
 * Offers the families as a list in which one row is marked, with a row for all of them on top. A
 * press hands the id to `onSelect` and closes the dialog; the choice itself is kept by the caller.
 */
import { StyleSheet } from 'react-native';
import { familles } from '../../catalogue/familles';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  /** Null for all families. */
  selected: string | null;
  /**
   * Called on each press, even on the row that is already selected.
   */
  onSelect: (familleId: string | null) => void;
  /**
   * Called after a choice as well as when the dialog is closed without one.
   */
  onClose: () => void;
};

/** Narrows the list of articles to one family. The page draws it only while it is open. */
export function FamilleFilterModal({ selected, onSelect, onClose }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const { ink, backgroundColor } = selectedLook(theme);
  // Shaped like a family so that it goes through the same loop. Its null id is the value that
  // lifts the filter.
  const all = { id: null, libelle: t('ticket.components.addExistingArticleModal.allFamilles') };
  return (
    <Dialog visible title={t('articles.filterByFamily')} width={500} onClose={onClose}>
      {[all, ...useRemembered(familles)].map(({ id, libelle }) => {
        // Strict comparison also serves the first row: with no filter set, null equals null and
        // "all" gets the mark.
        const isSelected = id === selected;
        return (
          <Touchable
            key={id}
            aria-pressed={isSelected}
            onPress={() => {
              // Pressing the marked row again sets the same family and does not clear it; only the
              // first row does that.
              onSelect(id);
              onClose();
            }}
            style={[styles.row, isSelected && { backgroundColor }]}
            pressedStyle={{ backgroundColor: theme.colors.surfaceVariant }}
          >
            <Text color={isSelected ? ink : theme.colors.text} style={styles.label}>
              {libelle}
            </Text>
            {isSelected ? <Icon name="checkmark" size={20} color={ink} /> : null}
          </Touchable>
        );
      })}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.control,
  },
  label: { flex: 1 },
});
