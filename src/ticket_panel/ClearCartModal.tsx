/*
 * Asks for confirmation before the cart is emptied; it keeps no state and leaves both the emptying
 * and its own visibility to the caller.
 */
import { useTranslation } from '../i18n/useTranslation';
import { ConfirmationDialog } from '../ui/ConfirmationDialog';
import type { ThemeColors } from '../ui/theme/colors';

type Props = { visible: boolean; onClose: () => void; onConfirm: () => void; colors: ThemeColors };

/**
 * The colours come in as a prop, from a parent that already reads the theme, and serve for the
 * warning icon.
 */
export function ClearCartModal({ visible, onClose, onConfirm, colors }: Props) {
  const { t } = useTranslation();
  return (
    <ConfirmationDialog
      visible={visible}
      onClose={onClose}
      title={t('modals.clearCart.title')}
      message={t('modals.clearCart.message')}
      icon="warning-outline"
      iconColor={colors.error}
      confirmText={t('modals.clearCart.confirm')}
      confirmButtonStyle="destructive"
      cancelText={t('common.cancel')}
      onConfirm={onConfirm}
    />
  );
}
