import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Text } from './Text';
import { useTheme } from './theme/useTheme';

type Props = {
  label: string | undefined;
  /** Stands below the label, in a quieter voice. */
  hint?: string;
  color?: string;
  numberOfLines?: number;
  style?: StyleProp<ViewStyle>;
};

/** What a row is about, with what there is to know of it. */
export function LabelWithHint({ label, hint, color, numberOfLines, style }: Props) {
  const { colors } = useTheme();
  return (
    <View style={style}>
      <Text variant="row" color={color} numberOfLines={numberOfLines}>
        {label}
      </Text>
      {hint ? (
        <Text variant="hint" color={colors.textSecondary}>
          {hint}
        </Text>
      ) : null}
    </View>
  );
}
