import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { ConfirmationDialog, type ConfirmationDialogProps } from './ConfirmationDialog';

export type Message = Omit<ConfirmationDialogProps, 'visible' | 'onClose'>;

/** So long nothing shows between two messages: a second tap must not answer a question not yet read. */
const PAUSE = 300;

export type Messages = {
  showMessage: (message: Message) => void;
  showSuccess: (message: string, title?: string) => void;
  showError: (message: string, title?: string) => void;
  /** To be drawn somewhere in the screen. */
  messageDialog: ReactNode;
};

/**
 * The one dialog in which a screen asks and tells. A message raised while another is open, such as the
 * failure of the step just confirmed, shows after that one has closed.
 */
export function useMessageDialog(): Messages {
  const { t } = useTranslation();
  const [messages, setMessages] = useState<readonly Message[]>([]);
  const [pausing, setPausing] = useState(false);

  useEffect(() => {
    if (!pausing) return;
    const timer = setTimeout(() => setPausing(false), PAUSE);
    return () => clearTimeout(timer);
  }, [pausing]);

  const showMessage = useCallback((message: Message) => setMessages((waiting) => [...waiting, message]), []);
  const close = () => {
    setMessages(([, ...waiting]) => waiting);
    setPausing(true);
  };
  const tell = (title: string, message: string, icon: string) =>
    showMessage({ title, message, icon, confirmText: t('common.ok'), showCancel: false });
  const [message] = messages;
  return {
    showMessage,
    showSuccess: (text, title = t('common.success')) => tell(title, text, 'checkmark-circle-outline'),
    showError: (text, title = t('common.error')) => tell(title, text, 'alert-circle-outline'),
    messageDialog: message && <ConfirmationDialog {...message} visible={!pausing} onClose={close} />,
  };
}
