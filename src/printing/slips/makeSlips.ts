/*
 * Turns the dishes that a station must be told of into slips for its printer. The station's two
 * flags decide how the dishes are split into pages, and each page becomes one slip with its
 * printed text and its context. A page split by pieces also divides the announced portions, so
 * that each slip announces its own part. The slips are only returned; the caller passes them on.
 */
import { generateUUID } from '../../data/generateUUID';
import { isSome, totalQuantity } from '../../data/quantities';
import { i18n } from '../../i18n/i18n';
import type { Station } from '../../tickets/copies/preparation';
import type { Announced } from '../../tickets/copies/told';
import { wholeCopies } from '../wholeCopies';
import { printerOf } from './atEachStation';
import { generateProductionTicket, type SlipHead } from './generateProductionTicket';
import { platDe, type TicketDeProduction, type Wish } from './ProductionItem';
import type { SlipContext } from './SlipContext';
import { splitIntoUnits } from './splitIntoUnits';

/** A slip as its printer gets it. */
export type Slip = {
  readonly imprimanteId: string;
  /** The printer's name; the station's, with the reason, once the printer was deleted. */
  readonly imprimante: string;
  readonly content: string;
  readonly copies: number;
  readonly contexte: SlipContext;
};

/** The portions behind one piece after the other. */
function shareAnnounced(annonce: readonly Announced[], pieces: number): Announced[][] {
  // Each piece takes total / pieces, using up the portions in order. With portions of 2 and 1 over
  // 3 pieces, the first two pieces take 1 each from the first portion, and the third takes 1 from
  // the second.
  const total = totalQuantity(annonce);
  // Copies, because the loop below lowers their quantities and the wish still holds the originals.
  const rest = annonce.map((portion) => ({ ...portion }));
  return Array.from({ length: pieces }, () => {
    let open = total / pieces;
    return rest.flatMap((portion) => {
      const quantity = Math.min(open, portion.quantity);
      open -= quantity;
      portion.quantity -= quantity;
      return isSome(quantity) ? [{ ...portion, quantity }] : [];
    });
  });
}

function pagesOf(station: Station, wishes: readonly Wish[]): (readonly Wish[])[] {
  // Without dishes there is still one empty page, so one slip is made all the same.
  if (!station.unArticleParBon || wishes.length === 0) return [wishes];
  if (!station.neParCumulerArticles) return wishes.map((wish) => [wish]);
  return wishes.flatMap((wish) => {
    const units = splitIntoUnits(wish);
    const shares = shareAnnounced(wish.annonce ?? [], units.length);
    // There are as many shares as units, so the index always finds one.
    return units.map((unit, at) => [{ ...unit, annonce: shares[at]! }]);
  });
}

/** What the context of a slip says of its dishes. */
export const dishesOf = (wishes: readonly Wish[]) => ({
  plats: wishes.map(platDe),
  annonce: wishes.flatMap(({ annonce }) => annonce ?? []),
});

/** A copy that outlives the record. */
function plainTicket(ticket: TicketDeProduction): TicketDeProduction {
  const { id, numero, table, caissier, commentaire, utilisateur } = ticket;
  // Without a user both names stay undefined, but the object is there.
  const { nom, prenom } = utilisateur ?? {};
  return { id, numero, table, caissier, commentaire, utilisateur: { nom, prenom } };
}

/** What a station is told of these dishes, as it wants it; nothing when it never had a printer. */
export function makeSlips(
  station: Station,
  wishes: readonly Wish[],
  ticket: TicketDeProduction,
  { suite, ...head }: Pick<SlipContext, 'suite'> & SlipHead = {},
): Slip[] {
  const { imprimanteId } = station;
  if (!imprimanteId) {
    console.warn(`Centre ${station.libelle} sans imprimante`);
    return [];
  }
  // A deleted printer doesn't stop the slip: it is made under the name in `missing`.
  const imprimante = printerOf(station);
  const missing = `${station.libelle} (${i18n.t('settings.centresProduction.errors.printerNotFound')})`;
  // Drawn once per call, so all pages carry the same `source.id`.
  const id = generateUUID();
  const plain = plainTicket(ticket);
  // `suite` goes into the context only, not to the generator. A `noteBefore` that is present but
  // undefined becomes null, while an absent one leaves no key.
  return pagesOf(station, wishes).map((page) => ({
    imprimanteId,
    imprimante: imprimante?.libelle ?? missing,
    content: generateProductionTicket(station, page, plain, imprimante, head),
    copies: wholeCopies(station.nombreTickets),
    contexte: {
      table: ticket.table || null,
      numero: ticket.numero || null,
      ...dishesOf(page),
      ticketId: ticket.id,
      centreId: station.id,
      ...('noteBefore' in head && { noteBefore: head.noteBefore ?? null }),
      ...(suite !== undefined && { suite }),
      source: { id, wishes: page, ticket: plain, head },
    },
  }));
}
