import type { ThemeColors } from '../../ui/theme/colors';

const SECONDS = {
  day: '2-digit',
  month: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
} as const;

type ChipColor = 'danger' | 'success' | 'default';

export function getLevelColor(
  level: string,
  colors: Pick<ThemeColors, 'error' | 'warning' | 'success'>,
): string {
  if (level === 'error') return colors.error;
  return level === 'warn' ? colors.warning : colors.success;
}

export function getLevelIconName(level: string): string {
  if (level === 'error') return 'close-circle';
  return level === 'warn' ? 'warning' : 'information-circle';
}

/** Money that was given up stands out from money that was confirmed. */
export function getActionChipColor(action: string, level: string): ChipColor {
  if (level === 'error' || action === 'rollback' || action === 'cancel') return 'danger';
  return action === 'commit' || action === 'activate' ? 'success' : 'default';
}

export function formatTimestamp(timestamp: Date | null | undefined): string {
  return timestamp?.toLocaleString('fr-CH', SECONDS) ?? '';
}
