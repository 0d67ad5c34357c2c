import { useTranslation } from '../../i18n/useTranslation';
import { NotYetDialog } from './NotYetDialog';

export type PendingTicket = {
  readonly id: string;
  readonly numero: string;
  readonly table: string | null;
  readonly dateCreation: Date;
  readonly dateModification: Date | null;
  readonly totalTTC: number;
  readonly lignesCount: number;
};

type Props = {
  visible: boolean;
  onClose: () => void;
  /** Called with the order that was chosen. */
  onRestorePendingTicket: (ticket: PendingTicket) => void;
  /** Asks for a table's number instead. */
  onOpenTableSelection: () => void;
};

/** Will show every order that isn't paid yet. */
export function PendingTicketsModal({ visible, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <NotYetDialog
      visible={visible}
      onClose={onClose}
      title={t('ticket.components.pendingTickets.title')}
      icon="receipt-outline"
      text={t('notYet.pendingTickets')}
    />
  );
}
