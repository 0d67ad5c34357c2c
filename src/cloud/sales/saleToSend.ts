import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { exportTicketSnapshotForSorvak, type TicketSnapshot } from '../../records/exportRecords';

export type SaleToSend = { readonly client_ticket_id: string; readonly payload: TicketSnapshot };

/** The sale as it stands now; null when it is gone or not a sale yet. */
export function saleToSend(id: string): SaleToSend | null {
  const payload = exportTicketSnapshotForSorvak(RealmService.getReadable(), id);
  return payload?.data.ticket?.[0]?.codecaisse ? { client_ticket_id: id, payload } : null;
}

/** Notes what the back office has taken. A sale that was changed on the way goes again. */
export function markAsPushed(sent: readonly SaleToSend[]): Promise<void> {
  const realm = RealmService.getRealm();
  const unchanged = sent.filter((sale) => {
    const now = saleToSend(sale.client_ticket_id);
    return now && contentOf(now) === contentOf(sale);
  });
  const sorvakSalePushedAt = new Date();
  return writeSurely(() => {
    for (const { client_ticket_id: id } of unchanged)
      realm.createOrUpdate('Ticket', { id, sorvakSalePushedAt });
  });
}

/** What changes without the back office's copy having to follow. */
const UNIMPORTANT = [
  'sorvakSalePushedAt',
  'exporte',
  'dateExport',
  'compteurImpressionsTicket',
  'compteurImpressionsNote',
];

function contentOf({ payload: { data } }: SaleToSend): string {
  const { ticket, ligneticket, paiementticket, sousarticle } = data;
  return JSON.stringify([ticket, ligneticket, paiementticket, sousarticle], (key, value) =>
    UNIMPORTANT.includes(key) ? undefined : value,
  );
}
