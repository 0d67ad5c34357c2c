import { StyleSheet, type ViewProps } from 'react-native';
import { Card } from '../../ui/Card';
import { useTheme } from '../../ui/theme/useTheme';

type Props = ViewProps & {
  /** "secondary" for a card inside another one. */
  variant?: 'default' | 'secondary';
  padding?: number;
};

/** Frames a block of a report. */
export function ReportCard({ variant = 'default', padding = 16, style, ...others }: Props) {
  const { colors } = useTheme();
  const secondary = { backgroundColor: colors.surfaceVariant, shadowOpacity: 0 };
  return <Card {...others} style={[styles.card, { padding }, variant === 'secondary' && secondary, style]} />;
}

const styles = StyleSheet.create({ card: { overflow: 'hidden' } });
