import { Icon } from './Icon';
import { useTheme } from './theme/useTheme';

/** Says of something that can be ticked whether it is. */
export function CheckMark({ isChecked }: { isChecked: boolean }) {
  const { colors } = useTheme();
  return (
    <Icon
      name={isChecked ? 'checkbox' : 'square-outline'}
      size={24}
      color={isChecked ? colors.primary : colors.textSecondary}
    />
  );
}
