import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Button, type ButtonVariant } from './Button';
import { Dialog } from './Dialog';
import { Icon } from './Icon';
import type { Level } from './layers/LEVELS';
import { Text } from './Text';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

export type ConfirmationDialogProps = {
  visible: boolean;
  /** Called whenever the dialog closes, after the button's own handler; the caller then hides it. */
  onClose?: () => void;
  title?: string;
  message?: string;
  icon?: string;
  /** Else the colour tells an error, a success and what destroys something. */
  iconColor?: string;
  confirmText?: string;
  cancelText?: string;
  onConfirm?: () => void;
  onCancel?: () => void;
  /** A second way on, which then is the main one. */
  otherText?: string;
  onOther?: () => void;
  confirmButtonStyle?: 'primary' | 'secondary' | 'destructive' | 'danger';
  showCancel?: boolean;
  showCloseButton?: boolean;
  closeOnBackdrop?: boolean;
  closeOnRequest?: boolean;
  messageAlign?: 'center' | 'left';
  level?: Level;
};

const CONFIRM_VARIANTS: Record<string, ButtonVariant> = {
  destructive: 'danger',
  danger: 'danger',
  secondary: 'surface',
};

/** Asks before a step that matters, or holds a message until it is acknowledged. */
export function ConfirmationDialog({
  onClose,
  message,
  icon = 'warning-outline',
  iconColor,
  confirmText,
  cancelText,
  onConfirm,
  onCancel,
  otherText,
  onOther,
  confirmButtonStyle = 'primary',
  showCancel = true,
  messageAlign = 'center',
  level = 'confirmation',
  ...dialog
}: ConfirmationDialogProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const variant = CONFIRM_VARIANTS[confirmButtonStyle] ?? 'primary';
  // Three of them share the width, or have a row each on a phone.
  const style = otherText ? styles.oneOfThree : undefined;
  const answer = (own?: () => void) => () => {
    own?.();
    onClose?.();
  };
  return (
    <Dialog
      {...dialog}
      level={level}
      width={otherText ? 680 : 500}
      share={0.9}
      onClose={onClose}
      actions={
        <>
          {showCancel ? (
            <Button
              variant="surface"
              title={cancelText ?? t('common.cancel')}
              onPress={answer(onCancel)}
              style={style}
            />
          ) : null}
          <Button
            variant={variant}
            title={confirmText ?? t('common.confirm')}
            onPress={answer(onConfirm)}
            style={style}
          />
          {otherText ? <Button title={otherText} onPress={answer(onOther)} style={style} /> : null}
        </>
      }
    >
      <View style={styles.content}>
        <Icon
          name={icon}
          size={48}
          color={iconColor ?? colors[variant === 'danger' ? 'error' : toneOf(icon)]}
        />
        <Text style={[styles.message, { textAlign: messageAlign }]}>{message}</Text>
      </View>
    </Dialog>
  );
}

function toneOf(icon: string): 'error' | 'success' | 'primary' {
  if (/^(alert|close)-circle/.test(icon)) return 'error';
  return icon.startsWith('checkmark-circle') ? 'success' : 'primary';
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing.md },
  oneOfThree: { flexGrow: 1 },
  message: { alignSelf: 'stretch', fontSize: 16, lineHeight: 22 },
});
