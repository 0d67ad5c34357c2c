import { useEffect, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TabNavTriggerIcon } from './TabNavTriggerIcon';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { useTheme } from './theme/useTheme';

export type Tab<V extends string> = {
  readonly value: V;
  readonly label: string;
  readonly icon?: string;
  readonly selectedIcon?: string;
  readonly disabled?: boolean;
};

type Props<V extends string> = {
  tabs: readonly Tab<V>[];
  value: V;
  onChange: (value: V) => void;
  /** Icons stand above their labels, where the strip has little room. */
  stacked?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Equal segments side by side, one of them chosen. */
export function Tabs<V extends string>({ tabs, value, onChange, stacked = false, style }: Props<V>) {
  const { colors, isDarkMode } = useTheme();
  const chosen = Math.max(
    0,
    tabs.findIndex((tab) => tab.value === value),
  );
  const [place] = useState(() => new Animated.Value(chosen));
  useEffect(() => {
    Animated.timing(place, { toValue: chosen, duration: 120, useNativeDriver: false }).start();
  }, [chosen, place]);
  const width = 100 / tabs.length;
  const left = place.interpolate({ inputRange: [0, 1], outputRange: ['0%', `${width}%`] });
  return (
    <View role="tablist" style={[styles.strip, { backgroundColor: colors.surfaceVariant }, style]}>
      <View style={styles.segments}>
        <Animated.View
          style={[
            styles.indicator,
            {
              left,
              width: `${width}%`,
              backgroundColor: isDarkMode ? colors.surfaceTertiary : colors.surface,
            },
          ]}
        />
        {tabs.map(({ value: own, label, icon, selectedIcon, disabled = false }, index) => {
          const isSelected = index === chosen;
          return (
            <Touchable
              key={own}
              role="tab"
              aria-selected={isSelected}
              disabled={disabled}
              onPress={() => onChange(own)}
              style={[styles.tab, stacked && styles.stacked, disabled && styles.disabled]}
            >
              {icon ? (
                <TabNavTriggerIcon
                  name={isSelected ? (selectedIcon ?? icon) : icon}
                  isSelected={isSelected}
                  colorSelected={colors.text}
                  colorDefault={colors.textSecondary}
                />
              ) : null}
              <Text
                numberOfLines={1}
                color={isSelected ? colors.text : colors.textSecondary}
                style={[styles.label, stacked && styles.small, isSelected && styles.selected]}
              >
                {label}
              </Text>
            </Touchable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { padding: 4, borderRadius: 14 },
  segments: { flexDirection: 'row' },
  indicator: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    borderRadius: 10,
    boxShadow: '0 1px 3px rgba(0, 0, 0, 0.15)',
  },
  tab: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 10,
  },
  stacked: { flexDirection: 'column', gap: 0, paddingHorizontal: 4 },
  label: { fontSize: 15, flexShrink: 1 },
  small: { fontSize: 12, flexShrink: 0, maxWidth: '100%' },
  selected: { fontWeight: '600' },
  disabled: { opacity: 0.4 },
});
