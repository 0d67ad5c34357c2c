import { Icon } from '../../ui/Icon';

/** Whether all that must be chosen is chosen. */
export function ValidityBadge({ isValid, size = 20 }: { isValid: boolean; size?: number }) {
  return isValid ? (
    <Icon name="checkmark-done" size={size} color="#10B981" />
  ) : (
    <Icon name="hourglass-outline" size={size} color="#F59E0B" />
  );
}
