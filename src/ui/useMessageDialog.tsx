import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { ConfirmationDialog, type ConfirmationDialogProps } from './ConfirmationDialog';

export type Message = Omit<ConfirmationDialogProps, 'visible' | 'onClose'>;

/** So long nothing shows between two messages: a second tap must not answer a question not yet read. */
const PAUSE = 300;

/**
 * The one dialog in which a screen asks and tells. A message raised while another is open, such as the
 * failure of the step just confirmed, shows after that one has closed.
 */
export function useMessageDialog(): { showMessage: (message: Message) => void; messageDialog: ReactNode } {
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
  const [message] = messages;
  return {
    showMessage,
    messageDialog: message && <ConfirmationDialog {...message} visible={!pausing} onClose={close} />,
  };
}
