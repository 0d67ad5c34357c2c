/*
 * Draws a scrolling strip with a chip for each course and a last button that starts the next one.
 * What is shown is derived on each render from the cart's items, the current course and the
 * courses already called; the refs serve only to scroll. Pressing a chip or the button reports a
 * number through `onSelectNiveau`, and the strip follows once the parent passes the new
 * `niveauCourant` back.
 */
import { memo, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';
import { type CalledCourses, getNiveauxPresents } from '../../cart/courses/courses';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { inkOfColor } from '../../ui/colors/tileColors';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { inkOnTint } from '../../ui/theme/inkOnTint';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { getSuiteColor } from './getSuiteColor';

type Props = {
  items: readonly CartItem[];
  /** The course that new lines join. */
  niveauCourant: number;
  libelleOf: (niveau: number) => string;
  onSelectNiveau: (niveau: number) => void;
  /**
   * Looked up by course number; a truthy entry marks that course as called and disables its chip.
   */
  suitesAppelees?: CalledCourses;
  compact?: boolean;
};

/**
 * One shared object for the default, so that a missing prop doesn't make a new one on each render.
 */
const NONE: CalledCourses = {};

/** The courses of the cart, and the choice of the one that new lines join. */
export const SuiteLevelBar = memo(function SuiteLevelBar({
  items,
  niveauCourant,
  libelleOf,
  onSelectNiveau,
  suitesAppelees = NONE,
  compact = false,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const strip = useRef<ScrollView>(null);
  const chips = useRef<View>(null);
  // Attached only to the chip of the current course, so React moves it to another chip when
  // `niveauCourant` changes.
  const current = useRef<View>(null);
  const presents = getNiveauxPresents(items);
  // The current course may have no lines yet and still needs a chip: courses 1 and 2 with 3 as
  // current give 1, 2, 3. The Set drops the duplicate when it does have lines. The compare
  // function matters, since a plain sort goes by text and would put 10 before 2.
  const courses = [...new Set([...presents, niveauCourant])].sort((a, b) => a - b);
  // Object keys are strings, hence the parsing. A single NaN would make the whole maximum NaN, so
  // those are dropped, and the leading 0 is the answer when nothing has been called.
  const derniereAppelee = Math.max(
    0,
    ...Object.keys(suitesAppelees)
      .map((niveau) => Number.parseInt(niveau, 10))
      .filter((niveau) => !Number.isNaN(niveau)),
  );
  // The next course can be started only once the current one has a line, which keeps empty courses
  // from piling up. With lines in 1 and 2, being on 3 disables the button until something joins 3.
  const canGoOn = presents.includes(niveauCourant);
  const chip = [styles.chip, compact && styles.compactChip];

  function startNext(): void {
    // Counts from the highest course rather than from the current one: with 1 and 2 shown and 1
    // current, this starts 3. The list is never empty, because it includes `niveauCourant`.
    onSelectNiveau(courses.at(-1)! + 1);
    // Waits for a frame because the new chip exists only after the parent has rendered again;
    // scrolling at once would aim at the old end.
    requestAnimationFrame(() => strip.current?.scrollToEnd({ animated: true }));
  }

  /** As many of the higher ones as there is room for, but never without the one that new dishes join. */
  function showCurrent(): void {
    // `x` is measured from the start of the row of chips, which is the content of the strip, so it
    // can serve as the scroll offset that brings the current chip to the left edge. It runs
    // whenever the content changes size, without animation, so that the strip doesn't visibly
    // slide.
    if (chips.current)
      current.current?.measureLayout(chips.current, (x) => strip.current?.scrollTo({ x, animated: false }));
  }

  return (
    <View style={[styles.bar, compact && styles.compactBar]}>
      <Text numberOfLines={2} color={colors.textSecondary} style={styles.title}>
        {labelled(t('ticket.components.suites.currentLevel'))}
      </Text>
      <ScrollView
        ref={strip}
        horizontal
        showsHorizontalScrollIndicator={false}
        onContentSizeChange={showCurrent}
      >
        <View ref={chips} style={styles.chips}>
          {courses.map((niveau) => {
            const color = getSuiteColor(niveau);
            // Course 0 never counts as called: it stays selectable and gets no icon.
            const isCalled = niveau > 0 && Boolean(suitesAppelees[niveau]);
            // A called course is over once a higher one has been called. With 1 and 2 called, 1 is
            // faded with a double check, 2 shows the flame and 3 still has the hourglass.
            const isOver = isCalled && niveau < derniereAppelee;
            const isCurrent = niveau === niveauCourant;
            // The current chip is filled with the full colour and the others with a tint of it, so
            // each needs its own ink to stay readable.
            const ink = isCurrent ? colors.onPrimary : inkOfColor(color, theme.isDarkMode);
            return (
              <Touchable
                key={niveau}
                ref={isCurrent ? current : null}
                aria-pressed={isCurrent}
                disabled={isCalled}
                hitSlop={{ top: 6, bottom: 6 }}
                onPress={() => onSelectNiveau(niveau)}
                style={[
                  chip,
                  { backgroundColor: tint(color) },
                  isCurrent && [styles.current, { backgroundColor: color, shadowColor: color }],
                  isOver && styles.over,
                ]}
              >
                {niveau > 0 ? (
                  <Icon
                    name={isOver ? 'checkmark-done' : isCalled ? 'flame' : 'hourglass-outline'}
                    size={14}
                    color={ink}
                  />
                ) : null}
                <Text numberOfLines={1} color={ink} style={styles.label}>
                  {libelleOf(niveau)}
                </Text>
              </Touchable>
            );
          })}
          <Touchable
            disabled={!canGoOn}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={startNext}
            style={[chip, { backgroundColor: tint(colors.primary) }, !canGoOn && styles.notYet]}
          >
            <Text numberOfLines={1} color={inkOnTint(theme)} style={styles.label}>
              {t('ticket.components.suites.nextLevel')}
            </Text>
          </Touchable>
        </View>
      </ScrollView>
    </View>
  );
});

/**
 * `over` has to come after `current` in the chip's style list: its zero shadowOpacity then cancels
 * the shadow when a chip is both.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: 8,
    paddingHorizontal: spacing.snug,
  },
  compactBar: { paddingVertical: 4 },
  title: { width: 58, fontSize: 12, lineHeight: 15 },
  chips: { flexDirection: 'row', gap: spacing.sm, paddingVertical: 4 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: 6,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.round,
  },
  compactChip: { paddingVertical: 3 },
  current: { shadowOpacity: 0.35, shadowRadius: 4, shadowOffset: { width: 0, height: 2 }, elevation: 3 },
  over: { opacity: 0.5, shadowOpacity: 0 },
  notYet: { opacity: 0.4 },
  label: { fontSize: 12.5, lineHeight: 20, fontWeight: '700' },
});
