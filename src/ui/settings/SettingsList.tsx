/*
 * Stacks rows in a bordered box, with a hairline before each but the first. `Children.toArray`
 * drops null and booleans, so a row left out by a condition brings no line.
 */
import { Children, Fragment, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { SettingsListRow } from './SettingsListRow';

type Props = { children?: ReactNode };

/** A box of rows with thin lines between them. */
export function SettingsList({ children }: Props) {
  const { colors } = useTheme();
  // The fragment takes over the row's key, so a row keeps its state when others come or go; plain
  // text falls back to its index.
  return (
    <View style={[styles.box, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
      {Children.toArray(children).map((row, index) => (
        <Fragment key={isValidElement(row) ? row.key : index}>
          {index > 0 ? <View style={[styles.line, { backgroundColor: colors.borderLight }]} /> : null}
          {row}
        </Fragment>
      ))}
    </View>
  );
}

SettingsList.Row = SettingsListRow;

const styles = StyleSheet.create({
  box: { borderRadius: corners.panel, borderWidth: StyleSheet.hairlineWidth, overflow: 'hidden' },
  line: { height: StyleSheet.hairlineWidth, marginLeft: spacing.md },
});
