import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Text } from './Text';
import { useTheme } from './theme/useTheme';

type Props = {
  label: string | undefined;
  /** Stands below the label, in a quieter voice. */
  hint?: string;
  color?: string;
  numberOfLines?: number;
  /** Switched off: it steps back, and says so. */
  isInactive?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** What a row is about, with what there is to know of it. */
export function LabelWithHint({ label, hint, color, numberOfLines, isInactive = false, style }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[isInactive && styles.inactive, style]}>
      <Text variant="row" color={color} numberOfLines={numberOfLines}>
        {isInactive ? `${label} (${t('common.inactive').toLowerCase()})` : label}
      </Text>
      {hint ? (
        <Text variant="hint" color={colors.textSecondary}>
          {hint}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ inactive: { opacity: 0.6 } });
