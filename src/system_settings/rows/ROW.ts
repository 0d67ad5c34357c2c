import type { ViewStyle } from 'react-native';
import { spacing } from '../../ui/theme/spacing';

/** The room of one line of a settings page, whatever stands in it. */
export const ROW: ViewStyle = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: spacing.snug,
  minHeight: 60,
  paddingHorizontal: spacing.md,
  paddingVertical: spacing.snug,
};
