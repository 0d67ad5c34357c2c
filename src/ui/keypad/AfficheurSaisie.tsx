import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../Text';
import { corners } from '../theme/corners';
import { inkOnTint } from '../theme/inkOnTint';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

type Props = {
  texte: string;
  /** Stands at the left edge, such as a currency. */
  avant?: string;
  /** Nothing has been typed: the text only shows what is expected. */
  attenue?: boolean;
  /** The size of the text where there is more room. */
  taille?: number;
  /** Drawn after the text, such as a key that changes its sign. */
  children?: ReactNode;
};

/** What has been typed on a keypad so far. */
export const AfficheurSaisie = memo(function AfficheurSaisie({
  texte,
  avant,
  attenue,
  taille = 28,
  children,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  return (
    <View style={[styles.frame, { borderColor: colors.primary }]}>
      {avant ? (
        <Text variant="amount" color={colors.textSecondary} style={styles.before}>
          {avant}
        </Text>
      ) : null}
      <Text
        role="status"
        numberOfLines={1}
        color={inkOnTint(theme)}
        style={[styles.text, { fontSize: taille, lineHeight: taille + 8 }, attenue && styles.expected]}
      >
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
    minHeight: 56,
    paddingHorizontal: spacing.md,
    borderWidth: 2,
    borderRadius: corners.card,
  },
  before: { position: 'absolute', left: spacing.md },
  text: { flexShrink: 1, fontWeight: '700', textAlign: 'center' },
  expected: { opacity: 0.3 },
});
