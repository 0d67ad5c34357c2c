/*
 * Lists the courses present in the cart plus one new one after them, and reports the course picked
 * for a line. It changes nothing itself: `onSelect` gets the number, and both moving the line and
 * closing the dialog are up to the parent. Cancelling calls `onClose` alone.
 */
import { StyleSheet, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';
import { getNiveauxPresents } from '../../cart/courses/courses';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { getSuiteColor } from './getSuiteColor';

type Props = {
  visible: boolean;
  items: readonly CartItem[];
  /** The course of the line that is being moved. */
  currentNiveau: number;
  libelleOf: (niveau: number) => string;
  /**
   * Also called when the line's present course is pressed, since that row is marked but not
   * disabled.
   */
  onSelect: (niveau: number) => void;
  onClose: () => void;
};

/** Moves a line to another course, or to one more. */
export function ChangeSuiteModal({ visible, items, currentNiveau, libelleOf, onSelect, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const presents = getNiveauxPresents(items);
  // Takes the last entry as the highest, so it relies on an ascending list. Courses 1 and 2 give
  // 1, 2, 3; a list without entries gives just 1.
  const courses = [...presents, (presents.at(-1) ?? 0) + 1];
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      title={t('ticket.components.suites.changeSuite')}
      width={400}
      actions={<Button variant="surface" title={t('common.cancel')} onPress={onClose} />}
    >
      <View style={styles.levels}>
        {courses.map((niveau) => (
          <Touchable
            key={niveau}
            aria-pressed={niveau === currentNiveau}
            onPress={() => onSelect(niveau)}
            style={[
              styles.level,
              {
                backgroundColor: colors.surfaceVariant,
                borderColor: niveau === currentNiveau ? colors.primary : 'transparent',
              },
            ]}
          >
            <View style={[styles.dot, { backgroundColor: getSuiteColor(niveau) }]} />
            <Text variant="row">{libelleOf(niveau)}</Text>
          </Touchable>
        ))}
      </View>
    </Dialog>
  );
}

/**
 * Each level has a border of the same width, transparent unless it is the current one, so marking
 * a row doesn't shift its content.
 */
const styles = StyleSheet.create({
  levels: { gap: spacing.sm },
  level: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    borderWidth: 2,
    borderRadius: corners.control,
  },
  dot: { width: 12, height: 12, borderRadius: corners.round },
});
