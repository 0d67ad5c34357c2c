import { RealmService } from '../data/RealmService';

/** How many guests share the bill, and how many of them still have to pay. */
export type Convives = { readonly convivesTotal: number; readonly convivesRestants: number };

const rowId = (ticketId: string) => `sepconv_${ticketId}`;

/** Null unless the bill is being paid by guests. */
export function getSeparationConvives(ticketId: string | null | undefined): Convives | null {
  const row = ticketId ? RealmService.getReadable().find('Configuration', rowId(ticketId)) : null;
  try {
    const { total, restants } = JSON.parse(row?.valeur ?? '{}');
    return restants >= 1 && restants <= total ? { convivesTotal: total, convivesRestants: restants } : null;
  } catch {
    return null;
  }
}

/** Remembers the guests with the order, inside the caller's write transaction; forgets them once all have paid. */
export function saveSeparationConvives(ticketId: string, convives: Convives | null): void {
  const realm = RealmService.getRealm();
  const id = rowId(ticketId);
  const row = realm.find('Configuration', id);
  if (!convives?.convivesRestants) {
    if (row) realm.delete(row);
    return;
  }
  const now = new Date();
  const valeur = JSON.stringify({ total: convives.convivesTotal, restants: convives.convivesRestants });
  if (row) realm.createOrUpdate('Configuration', { id, valeur, dateModification: now });
  else
    realm.create('Configuration', {
      id,
      cle: `sep_conv_${ticketId}`,
      valeur,
      type: 'json',
      description: 'Etat de separation par convives (transitoire)',
      categorie: 'separation',
      obligatoire: false,
      dateCreation: now,
    });
}
