/*
 * Draws a path of labels on one line, with a chevron before each but the first. A level with
 * `onPress` becomes a button in the secondary colour, one without it plain text in the tertiary
 * colour. The caller's order is kept. The labels serve as React keys, so two levels of one path
 * must not share a label.
 */
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

/** A level above the page; one with `onPress` leads back to it. */
export type Crumb = { readonly label: string; readonly onPress?: () => void };

type Props = { crumbs: readonly Crumb[] };

export function Breadcrumb({ crumbs }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      {crumbs.map(({ label, onPress }, index) => (
        <Fragment key={label}>
          {index > 0 ? <Icon name="chevron-forward" size={12} color={colors.textTertiary} /> : null}
          {onPress ? (
            <Touchable
              onPress={onPress}
              hitSlop={{ top: 10, bottom: 10, left: 6, right: 6 }}
              style={styles.crumb}
            >
              <Text numberOfLines={1} color={colors.textSecondary} style={styles.label}>
                {label}
              </Text>
            </Touchable>
          ) : (
            <Text numberOfLines={1} color={colors.textTertiary} style={[styles.label, styles.crumb]}>
              {label}
            </Text>
          )}
        </Fragment>
      ))}
    </View>
  );
}

/**
 * `minWidth: 0` lets a long label shrink below the width of its text, so that it is cut instead of
 * widening the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  // A button may stand beside.
  crumb: { flexShrink: 1, minWidth: 0 },
  label: { fontSize: 13 },
});
