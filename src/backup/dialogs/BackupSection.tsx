/*
 * Sets a heading, an optional hint and any content under a thin line, which gives the parts of the
 * backup dialog one look.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { title: string; description?: string; children: ReactNode };

/** A part of the backup settings. */
export function BackupSection({ title, description, children }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.section, { borderColor: colors.borderLight }]}>
      <Text role="heading" variant="row">
        {title}
      </Text>
      {description ? (
        <Text variant="hint" color={colors.textSecondary}>
          {description}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

/**
 * The line lies on top, so each section parts itself from what comes before it. Its colour depends
 * on the theme and is therefore added while rendering.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm, paddingTop: spacing.md, borderTopWidth: StyleSheet.hairlineWidth },
});
