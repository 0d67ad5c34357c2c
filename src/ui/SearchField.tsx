/*
 * Puts a magnifier in front of a TextField and, as long as there is text, a cross that empties it.
 * The text stays with the caller: typing and the cross both go through onChangeText, the cross
 * with an empty string, and the field shows the value that comes back.
 */
import { type ComponentProps, memo } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import { TextField } from './TextField';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = Omit<ComponentProps<typeof TextField>, 'value' | 'onChangeText' | 'leading' | 'trailing'> & {
  value: string;
  onChangeText: (text: string) => void;
};

export const SearchField = memo(function SearchField({ value, onChangeText, ...field }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The order of the props decides who wins: the caller can replace inputMode, onSubmitEditing and
  // aria-label, but not the two ends.
  return (
    <TextField
      inputMode="search"
      // Enter ends the typing here; it never presses the main button of a dialog.
      onSubmitEditing={() => {}}
      aria-label={field.placeholder}
      {...field}
      value={value}
      onChangeText={onChangeText}
      leading={<Icon name="search" size={20} color={colors.textSecondary} style={styles.glass} />}
      trailing={
        value ? (
          <IconButton
            icon="close-circle"
            size={20}
            color={colors.textSecondary}
            label={t('common.clear')}
            onPress={() => onChangeText('')}
          />
        ) : null
      }
    />
  );
});

const styles = StyleSheet.create({ glass: { marginLeft: spacing.snug } });
