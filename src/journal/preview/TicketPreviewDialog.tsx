import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { useWindow } from '../../ui/useWindow';
import { TicketPreview } from './TicketPreview';

type Props = {
  /** Null while nothing is shown. */
  ticket: { readonly id: string } | null;
  onClose: () => void;
  /** The sale is back in the cart, and this dialog closed. */
  onReopenTicket?: () => void;
};

/** A stored sale over the list from which it was chosen. */
export function TicketPreviewDialog({ ticket, onClose, onReopenTicket }: Props) {
  const { t } = useTranslation();
  const { height } = useWindow();
  return (
    <Dialog
      visible={ticket !== null}
      onClose={onClose}
      title={t('ticket.components.ticketsList.modal.title')}
      closeLabel={t('ticket.components.ticketsList.modal.close')}
      width={560}
      share={0.95}
      height={Math.round(0.85 * height)}
      scrolls={false}
    >
      <TicketPreview
        ticket={ticket}
        onReopenTicket={() => {
          onClose();
          onReopenTicket?.();
        }}
      />
    </Dialog>
  );
}
