import { exactAmount } from '../../data/money/roundToStep';
import { totalQuantity } from '../../data/quantities';
import { RealmService } from '../../data/RealmService';
import { atLeast, contains } from '../../data/store/conditions';
import { leftOf, type Portion } from '../../tickets/copies/joinCopies';
import { orderIdOf, readNotes, readOrder } from '../../tickets/copies/notes';
import { spelled } from '../../tickets/copies/spelled';
import type { Announced } from '../../tickets/copies/told';
import { getCentreProduction } from './atEachStation';
import { generateProductionTicket } from './generateProductionTicket';
import { dishesOf } from './makeSlips';
import type { Wish } from './ProductionItem';
import type { SlipContext, SlipSource } from './SlipContext';

type WaitingSlip = {
  readonly imprimanteId: string;
  readonly content: string;
  readonly contexte: SlipContext;
  /** Milliseconds since 1970. */
  readonly creeLe: number;
};

/** A slip waits a moment after its order was stored. */
const BEFORE_MS = 60_000;

/** Of what anything was taken off since then, at whichever register. */
function takenFrom(since: number): Portion[] {
  const realm = RealmService.getReadable();
  return realm
    .all('SuiviTicket')
    .where({ dateModification: atLeast(new Date(since - BEFORE_MS)), contenu: contains(spelled('off')) })
    .toArray()
    .flatMap(({ id }) => readNotes(realm, id).order?.portions ?? [])
    .filter(({ off }) => off);
}

const sumOff = (portions: readonly Portion[]) => portions.reduce((sum, { off = 0 }) => sum + off, 0);

/** How much of a portion has gone elsewhere. Without limit where nothing is known of it, as of what was sold at once. */
function movedFrom(ticketId: string, id: string): number {
  const realm = RealmService.getReadable();
  const portion = readOrder(realm, orderIdOf(realm, ticketId)).portions.find((each) => each.id === id);
  return portion ? Math.max(0, portion.gone - (portion.off ?? 0)) : Number.POSITIVE_INFINITY;
}

/** How much of what a slip announced was taken off since. What was sold or has moved isn't. */
function takenOff(
  { id, from, off = 0, others = [] }: Announced,
  taken: readonly Portion[],
  ticketId: string,
): number {
  const origin = from ?? id;
  const own = taken.filter((portion) => portion.id === id);
  const parts = taken.filter(
    (portion) => portion.id !== id && portion.from === origin && !others.includes(portion.id),
  );
  // What was split off another part since has the same origin.
  const ofParts = parts.length > 0 ? Math.min(sumOff(parts), movedFrom(ticketId, id)) : 0;
  return sumOff(own) + ofParts - off;
}

/** Nothing is left of the order, and nobody wants what it held: its notes concern nobody either. */
function isDropped({ ticketId = '' }: SlipContext): boolean {
  const { portions } = readOrder(RealmService.getReadable(), ticketId);
  return portions.length > 0 && portions.every((portion) => leftOf(portion) <= 0 && portion.off);
}

function remade<S extends WaitingSlip>(slip: S, source: SlipSource): S {
  const { centreId = '' } = slip.contexte;
  const station = getCentreProduction(centreId);
  const printer = RealmService.getReadable().find('Imprimante', slip.imprimanteId);
  const { wishes, ticket, head } = source;
  return {
    ...slip,
    ...(station && { content: generateProductionTicket(station, wishes, ticket, printer, head) }),
    contexte: { ...slip.contexte, ...dishesOf(wishes), source },
  };
}

/**
 * The slips that wait, without the dishes that were taken off their orders meanwhile. A slip on which none is left is
 * gone. Whoever has several slips of the same dishes loses one dish, and not one on each.
 */
export function withoutTakenOff<S extends WaitingSlip>(slips: readonly S[]): readonly S[] {
  if (slips.length === 0) return slips;
  const taken = takenFrom(Math.min(...slips.map(({ creeLe }) => creeLe)));
  if (taken.length === 0) return slips;
  const used = new Map<string, number>();
  const nameOf = (source: SlipSource, share: Announced) => `${source.id} ${share.id}`;

  function without(source: SlipSource, wish: Wish): Wish[] {
    if (!wish.annonce) return [wish];
    const annonce = wish.annonce.flatMap((share) => {
      const name = nameOf(source, share);
      const open = takenOff(share, taken, source.ticket.id) - (used.get(name) ?? 0);
      const part = Math.max(0, Math.min(share.quantity, exactAmount(open)));
      used.set(name, (used.get(name) ?? 0) + part);
      const quantity = exactAmount(share.quantity - part);
      return quantity > 0 ? [{ ...share, quantity }] : [];
    });
    const left = totalQuantity(annonce);
    const before = totalQuantity(wish.annonce);
    if (left === before) return [wish];
    return annonce.length > 0 ? [{ ...wish, annonce, quantity: exactAmount(left) }] : [];
  }

  const kept = slips.flatMap((slip) => {
    const { source } = slip.contexte;
    if (!source) return [slip];
    if (source.wishes.length === 0) return isDropped(slip.contexte) ? [] : [slip];
    const wishes = source.wishes.flatMap((wish) => without(source, wish));
    if (wishes.length === 0) return [];
    const isSame =
      wishes.every((wish, at) => wish === source.wishes[at]) && wishes.length === source.wishes.length;
    return [isSame ? slip : remade(slip, { ...source, wishes })];
  });
  if ([...used.values()].every((part) => part === 0)) return kept;

  /** What was taken into account isn't once more. */
  const counted = (source: SlipSource, share: Announced): Announced => {
    const part = used.get(nameOf(source, share)) ?? 0;
    return part > 0 ? { ...share, off: exactAmount((share.off ?? 0) + part) } : share;
  };
  return kept.map((slip) => {
    const { source } = slip.contexte;
    if (!source) return slip;
    const wishes = source.wishes.map((wish) =>
      wish.annonce ? { ...wish, annonce: wish.annonce.map((share) => counted(source, share)) } : wish,
    );
    return { ...slip, contexte: { ...slip.contexte, ...dishesOf(wishes), source: { ...source, wishes } } };
  });
}
