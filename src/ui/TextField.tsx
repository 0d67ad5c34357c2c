/*
 * Draws a text input in a frame, with a label above, a note below and room for something at either
 * end. Its one state is whether the input has the focus. That and error choose the colour of the
 * frame, and error goes first. The remaining props pass on to the TextInput, so the text stays
 * with the caller.
 */
import { type ReactNode, type Ref, useId, useState } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { useSubmitKey } from './layers/useSubmitKey';
import { Text } from './Text';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { fonts } from './theme/fonts';
import { kanitHeroLabelStyle } from './theme/kanitHeroLabelStyle';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

/**
 * There are two boxes to style: style goes to the whole column and inputStyle to the input.
 */
type Props = Omit<TextInputProps, 'style'> & {
  label?: string;
  /** Why the value can't be taken; shown under the field. */
  error?: string;
  /** Says more about the value, as long as there is no error. */
  hint?: string;
  leading?: ReactNode;
  trailing?: ReactNode;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  inputStyle?: TextInputProps['style'];
  ref?: Ref<TextInput>;
};

export function TextField({
  label,
  error,
  hint,
  leading,
  trailing,
  disabled = false,
  style,
  inputStyle,
  onFocus,
  onBlur,
  ...input
}: Props) {
  const { colors } = useTheme();
  const [focused, setFocused] = useState(false);
  // Ties the note to the input through aria-describedby, so that a screen reader can read it with
  // the field. useId keeps the ids of several fields apart.
  const note = useId();
  // Spread before the caller's props, which can replace it, and left out of a multiline input,
  // where Enter starts a new line.
  const submitKey = useSubmitKey();
  const frame = error ? colors.error : focused ? colors.primary : colors.border;
  // The ring of a focused or wrong field is a shadow, as a thicker border would move the content.
  return (
    <View style={[styles.field, disabled && styles.disabled, style]}>
      {label ? (
        <Text variant="bodySmall" style={kanitHeroLabelStyle}>
          {label}
        </Text>
      ) : null}
      <View
        style={[
          styles.frame,
          { borderColor: frame, backgroundColor: colors.surface },
          (focused || error) && { boxShadow: `0 0 0 1px ${frame}` },
        ]}
      >
        {leading}
        <TextInput
          aria-label={label}
          placeholderTextColor={colors.placeholder}
          autoCorrect={false}
          {...(input.multiline ? null : submitKey)}
          {...input}
          {...(error || hint ? { 'aria-describedby': note, 'aria-invalid': Boolean(error) } : {})}
          editable={!disabled && input.editable}
          onFocus={(event) => {
            // This handler takes the place of the caller's, which would be lost if it weren't
            // called here; the same goes for onBlur.
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={[styles.input, { color: colors.text }, input.multiline && styles.multiline, inputStyle]}
        />
        {trailing}
      </View>
      {error || hint ? (
        <Text id={note} variant="bodySmall" color={error ? colors.error : colors.textSecondary}>
          {error || hint}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  disabled: { opacity: DISABLED_OPACITY },
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    borderWidth: 1,
    borderRadius: corners.control,
  },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 46,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.control,
    fontFamily: fonts.kanit.regular,
    fontSize: 16,
  },
  multiline: { paddingVertical: spacing.snug, minHeight: 96 },
});
