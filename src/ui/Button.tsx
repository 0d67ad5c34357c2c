/*
 * Draws a pressable button whose measures come from a table of sizes and whose colours are worked
 * out from the current theme. The size and variant are looked up on each render, then joined into
 * one style list in which the caller's style comes last and wins. The content is a spinner while
 * loading, else the children, else an icon and a title. Being disabled and loading act alike on
 * presses and on opacity.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touchable, type TouchableProps } from './Touchable';
import { BALANCED } from './theme/BALANCED';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { inkOnTint } from './theme/inkOnTint';
import type { Theme } from './theme/ThemeContext';
import { useTheme } from './theme/useTheme';

/**
 * All but fontSize and iconSize go straight into the button's box style, so a member added here
 * becomes a style too unless Button takes it out first.
 */
const SIZES = {
  sm: { paddingHorizontal: 12, paddingVertical: 8, minHeight: 36, fontSize: 14, iconSize: 16, gap: 6 },
  md: { paddingHorizontal: 16, paddingVertical: 12, minHeight: 44, fontSize: 16, iconSize: 20, gap: 8 },
  lg: { paddingHorizontal: 20, paddingVertical: 16, minHeight: 52, fontSize: 18, iconSize: 22, gap: 10 },
};

type Look = { background: string; content: string; border?: string };

/**
 * The keys of the result are the variants a caller can choose: a new entry here extends
 * ButtonVariant by itself.
 */
function looks(theme: Theme) {
  const { colors, isDarkMode } = theme;
  // At night these two are bright.
  const onBright = isDarkMode ? colors.background : colors.onPrimary;
  const ink = inkOnTint(theme);
  return {
    primary: { background: colors.primary, content: colors.onPrimary },
    secondary: { background: colors.secondary, content: colors.onPrimary },
    danger: { background: colors.error, content: colors.onPrimary },
    success: { background: colors.success, content: onBright },
    warning: { background: colors.warning, content: onBright },
    outline: { background: 'transparent', content: ink, border: colors.primary },
    ghost: { background: 'transparent', content: ink },
    surface: { background: colors.surfaceVariant, content: colors.text, border: colors.border },
  } satisfies Record<string, Look>;
}

export type ButtonVariant = keyof ReturnType<typeof looks>;

type Props = Omit<TouchableProps, 'children' | 'style' | 'disabled'> & {
  title?: string;
  /** Replaces the icon and the title. */
  children?: ReactNode;
  variant?: ButtonVariant;
  size?: keyof typeof SIZES;
  disabled?: boolean;
  /** Shows a spinner in place of the content and takes no presses. */
  loading?: boolean;
  /** Stands beside the spinner. */
  loadingTitle?: string;
  /** Of the default icon set. */
  icon?: string;
  iconSize?: number;
  iconColor?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/**
 * The caller's other props are spread after hitSlop, so they can replace it, but before aria-busy
 * and disabled, which they can't override.
 */
export function Button({
  title,
  children,
  variant = 'primary',
  size = 'md',
  disabled = false,
  loading = false,
  loadingTitle,
  icon,
  iconSize,
  iconColor,
  style,
  textStyle,
  ...others
}: Props) {
  const theme = useTheme();
  // A size the table doesn't know, which untyped data could bring, falls back to md; an unknown
  // variant likewise to primary.
  const { fontSize, iconSize: usualIconSize, ...box } = SIZES[size] ?? SIZES.md;
  // The wider type lets border be read from any variant, including those that have none.
  const all: Record<ButtonVariant, Look> = looks(theme);
  const { background, content, border } = all[variant] ?? all.primary;
  // Loading blocks presses as well, so a second press can't start the same work again while the
  // caller keeps it set.
  const inactive = disabled || loading;
  // textStyle comes last and can override the size and colour set by the size and variant.
  const text = (shown: string) => (
    <Text style={[styles.title, BALANCED, { fontSize, color: content }, textStyle]}>{shown}</Text>
  );
  // A border adds 1 point above and below, so the padding gives up as much: for md 11 + 1 makes
  // the same 12 as without a border. Children count as given unless null or undefined, so false or
  // empty text also displaces the icon and title.
  return (
    <Touchable
      hitSlop={{ top: missingReach(box.minHeight), bottom: missingReach(box.minHeight) }}
      {...others}
      aria-busy={loading}
      disabled={inactive}
      style={[
        styles.button,
        box,
        { backgroundColor: background },
        // Inside the height: buttons in a row are equal.
        border !== undefined && {
          borderWidth: 1,
          borderColor: border,
          paddingVertical: box.paddingVertical - 1,
        },
        inactive && styles.inactive,
        style,
      ]}
    >
      {loading ? (
        <>
          <ActivityIndicator size="small" color={content} />
          {loadingTitle ? text(loadingTitle) : null}
        </>
      ) : (
        (children ?? (
          <>
            {icon ? <Icon name={icon} size={iconSize ?? usualIconSize} color={iconColor ?? content} /> : null}
            {title ? text(title) : null}
          </>
        ))
      )}
    </Touchable>
  );
}

/** A finger needs 44 points, whatever the button shows. */
function missingReach(height: number): number {
  // Half of what is missing goes to each edge: a height of 36 gets 4 above and 4 below, while 44
  // and 52 get 0.
  return Math.max(0, (44 - height) / 2);
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
  inactive: { opacity: DISABLED_OPACITY },
  title: { fontWeight: '600', textAlign: 'center', flexShrink: 1 },
});
