import { useTranslation } from '../i18n/useTranslation';
import { Dialog } from '../ui/Dialog';
import { Text } from '../ui/Text';
import type { TerminalChipState } from './TerminalChipState';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** As the setting `tpe_model` names it. */
  tpeModel: string;
  /** Hears the state whenever the dialog has read it. */
  onStatusChange: (state: TerminalChipState) => void;
};

/** Will steer the payment terminal; it has nothing to read yet. */
export function TpeControlModal({ visible, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <Dialog visible={visible} onClose={onClose} title={t('modals.tpeControl.title')}>
      <Text>{t('notYet.terminal')}</Text>
    </Dialog>
  );
}
