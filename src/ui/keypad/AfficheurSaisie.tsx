import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../Text';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

type Props = {
  texte: string;
  /** Drawn after the text, such as a key that changes its sign. */
  children?: ReactNode;
};

/** What has been typed on a keypad so far. */
export const AfficheurSaisie = memo(function AfficheurSaisie({ texte, children }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.frame, { borderColor: colors.primary }]}>
      <Text role="status" numberOfLines={1} color={colors.primary} style={styles.text}>
        {texte}
      </Text>
      {children}
    </View>
  );
});

const styles = StyleSheet.create({
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.snug,
    minHeight: 60,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 2,
    borderRadius: corners.card,
  },
  text: { flexShrink: 1, fontSize: 28, fontWeight: '700', textAlign: 'center' },
});
