/*
 * Draws a field with the label of the chosen option and, after a press, a list of the options in a
 * Modal. One state drives both: the place of the field in the window. While it is set the list is
 * open, and its numbers tell the list where to stand. A press measures first and opens in the
 * callback; a choice, the backdrop or a close request clears the place. The chosen value itself
 * stays with the caller.
 */
import { useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';
import { Icon } from './Icon';
import { listbox } from './layers/listbox';
import { Modal } from './Modal';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { kanitHeroLabelStyle } from './theme/kanitHeroLabelStyle';
import { selectedLook } from './theme/selectedLook';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';
import { useWindow } from './useWindow';

/**
 * Values must differ within one list: they are the React keys of the rows, and the field shows the
 * first option that matches.
 */
export type SelectOption<V extends string> = {
  readonly value: V;
  readonly label: string;
  readonly icon?: string;
  /** The set of the icon. */
  readonly library?: string;
};

type Props<V extends string> = {
  options: readonly SelectOption<V>[];
  value: V | undefined;
  onChange: (value: V) => void;
  label?: string;
  /** Read out when there is no visible label. */
  'aria-label'?: string;
  /** Shown while nothing is chosen. */
  placeholder?: string;
  /** Says more, under the field. */
  hint?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * The least height of a row, and also the measure from which the height of the list is reckoned
 * before it is drawn.
 */
const ROW = 48;
const MARGIN = 8;

/** A field whose value comes from a list, which opens at the field. */
export function Select<V extends string>({
  options,
  value,
  onChange,
  label,
  'aria-label': name = label,
  placeholder = '',
  hint,
  disabled = false,
  style,
}: Props<V>) {
  const { colors } = useTheme();
  const field = useRef<View>(null);
  const [place, setPlace] = useState<Place>();
  const chosen = options.find((option) => option.value === value);
  // Measured anew at each press, because scrolling or a resized window may have moved the field.
  // Until the callback has the numbers the list stays closed.
  const open = () =>
    field.current?.measureInWindow((left, top, width, height) => setPlace({ left, top, width, height }));
  return (
    <View style={[styles.field, style]}>
      {label ? (
        <Text variant="bodySmall" style={kanitHeroLabelStyle}>
          {label}
        </Text>
      ) : null}
      <Touchable
        ref={field}
        role="combobox"
        aria-label={name}
        aria-expanded={Boolean(place)}
        disabled={disabled}
        onPress={open}
        style={[styles.trigger, { backgroundColor: colors.surfaceVariant }, disabled && styles.disabled]}
      >
        {chosen?.icon ? (
          <Icon name={chosen.icon} library={chosen.library} size={20} color={colors.textSecondary} />
        ) : null}
        <Text numberOfLines={1} color={chosen ? colors.text : colors.placeholder} style={styles.value}>
          {chosen?.label ?? placeholder}
        </Text>
        <Icon name="chevron-down" size={18} color={colors.textSecondary} />
      </Touchable>
      {hint ? (
        <Text variant="bodySmall" color={colors.textSecondary}>
          {hint}
        </Text>
      ) : null}
      <Modal visible={Boolean(place)} onRequestClose={() => setPlace(undefined)}>
        {place ? (
          <OptionList
            options={options}
            value={value}
            place={place}
            onClose={() => setPlace(undefined)}
            onChoose={(own) => {
              setPlace(undefined);
              // Called for the option that is already chosen too, so the caller may get the value
              // it has.
              onChange(own);
            }}
          />
        ) : null}
      </Modal>
    </View>
  );
}

/**
 * A snapshot in window coordinates, taken at the press; it doesn't follow the field while the list
 * is open.
 */
type Place = { left: number; top: number; width: number; height: number };

type ListProps<V extends string> = {
  options: readonly SelectOption<V>[];
  value: V | undefined;
  place: Place;
  onChoose: (value: V) => void;
  onClose: () => void;
};

/**
 * Mounted only while a place is known, so the focus is taken afresh at each opening: by the chosen
 * row, or by the first one when value is undefined.
 */
function OptionList<V extends string>({ options, value, place, onChoose, onClose }: ListProps<V>) {
  const theme = useTheme();
  const { colors } = theme;
  const { ink, backgroundColor } = selectedLook(theme);
  // useListPlace is a hook although it stands within the style: no condition or early return may
  // come before it.
  return (
    <View style={styles.window}>
      <Backdrop onPress={onClose} />
      <View
        {...listbox}
        style={[
          styles.list,
          useListPlace(place, options.length),
          { backgroundColor: colors.surface, borderColor: colors.border },
        ]}
      >
        <ScrollView>
          {options.map((option, index) => {
            const isChosen = option.value === value;
            return (
              <Touchable
                key={option.value}
                ref={isChosen || (value === undefined && index === 0) ? takeFocus : undefined}
                role="option"
                aria-selected={isChosen}
                onPress={() => onChoose(option.value)}
                style={[styles.option, isChosen && { backgroundColor }]}
                pressedStyle={{ backgroundColor: colors.surfaceVariant }}
              >
                {option.icon ? (
                  <Icon name={option.icon} library={option.library} size={20} color={colors.textSecondary} />
                ) : null}
                <Text numberOfLines={1} color={isChosen ? ink : colors.text} style={styles.value}>
                  {option.label}
                </Text>
                {isChosen ? <Icon name="checkmark" size={20} color={ink} /> : null}
              </Touchable>
            );
          })}
        </ScrollView>
      </View>
    </View>
  );
}

/** Below the field, or above it where there is more room. */
function useListPlace({ left, top, width, height }: Place, rows: number): ViewStyle {
  const window = useWindow();
  // In a window 800 high, a field 48 high at 600 has 800 - 600 - 48 - 16 = 136 below it and 600 -
  // 16 = 584 above.
  const below = window.height - top - height - 2 * MARGIN;
  const above = top - 2 * MARGIN;
  // The 2 is for the borders. Three rows want 146; ten would want 482 and get 408, where the half
  // row at the edge shows that the list scrolls.
  const wanted = Math.min(rows * ROW + 2, 8.5 * ROW);
  // At least 200 wide, even under a narrower field, but within the window. A field 120 wide at 300
  // in a window of 390 gets a list of 200, which moves left to 390 - 200 - 8 = 182.
  const listWidth = Math.min(Math.max(width, 200), window.width - 2 * MARGIN);
  const box = {
    left: Math.max(MARGIN, Math.min(left, window.width - listWidth - MARGIN)),
    width: listWidth,
  };
  // Below wins if the list fits there or has no less room than above. Ten rows at the field with
  // 136 below and 584 above go up: bottom is 800 - 600 + 4 = 204. Held by its bottom, a list that
  // turns out shorter still ends right above the field.
  return below >= wanted || below >= above
    ? { ...box, top: top + height + MARGIN / 2, maxHeight: Math.min(wanted, below) }
    : { ...box, bottom: window.height - top + MARGIN / 2, maxHeight: Math.min(wanted, above) };
}

/**
 * Outside the component so that the ref stays the same function: React would call a new one after
 * each render, and the focus would jump back to this row.
 */
function takeFocus(option: View | null): void {
  option?.focus();
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  trigger: {
    width: '100%',
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.control,
  },
  value: { flex: 1, minWidth: 0 },
  disabled: { opacity: DISABLED_OPACITY },
  window: { flex: 1 },
  list: {
    position: 'absolute',
    borderRadius: corners.card,
    borderWidth: 1,
    overflow: 'hidden',
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.2)',
  },
  option: {
    minHeight: ROW,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.snug,
  },
});
