/*
 * Wraps the shared empty state in a view that takes the caller's style, hands `subtitle` on as its
 * message and supplies an icon and size where none are given.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { EmptyState as Empty } from '../../ui/EmptyState';

type Props = {
  icon?: string;
  title?: string;
  subtitle?: string;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
};

/** Stands in place of a report that found nothing. */
export function EmptyState({
  icon = 'information-circle-outline',
  title,
  subtitle,
  iconSize = 64,
  style,
}: Props) {
  return (
    <View style={style}>
      <Empty icon={icon} iconSize={iconSize} title={title} message={subtitle} />
    </View>
  );
}
