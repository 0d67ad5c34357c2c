/*
 * Asks for a password in a dialog and hands what was typed to the caller as it stands. Nothing is
 * compared here: the confirm button passes the current text to onSubmit, and cancelling or closing
 * calls onClose. The caller decides whether the entry is right and takes the dialog away.
 */
import { useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Icon } from '../../ui/Icon';
import { TextField } from '../../ui/TextField';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { onSubmit: (password: string) => void; onClose: () => void };

/** Lets only resellers in. Draw it only while it is open. */
export function ResellerPasswordDialog({ onSubmit, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Lives as long as the component is drawn. After a wrong entry the caller leaves the dialog up,
  // so the text can be corrected; closing it forgets the text.
  const [password, setPassword] = useState('');
  return (
    <Dialog
      visible
      width={400}
      share={0.92}
      icon={<Icon name="lock-closed-outline" color={colors.primary} />}
      title={t('modals.resellerTools.resellerPassword.title')}
      closeLabel={t('modals.resellerTools.close')}
      onClose={onClose}
      actions={
        <AnswerButtons
          cancel={t('modals.resellerTools.buttons.cancel')}
          onCancel={onClose}
          confirm={t('modals.resellerTools.buttons.validate')}
          onConfirm={() => onSubmit(password)}
        />
      }
    >
      <TextField
        label={t('modals.resellerTools.resellerPassword.label')}
        hint={t('modals.resellerTools.resellerPassword.description')}
        placeholder={t('modals.resellerTools.resellerPassword.placeholder')}
        secureTextEntry
        inputMode="numeric"
        autoComplete="off"
        spellCheck={false}
        value={password}
        onChangeText={setPassword}
      />
    </Dialog>
  );
}
