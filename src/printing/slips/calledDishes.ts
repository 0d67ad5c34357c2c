/*
 * Works out what a called course consists of and makes the slips that ask for it. The stored order
 * gives two kinds of dishes, those that wait and those not told of yet; the ones in the wanted
 * course become wishes, which are then grouped by station and put under a banner. The order is
 * only read here, so nothing in this code marks the course as called.
 */
import { SuiteService } from '../../cart/courses/SuiteService';
import { RealmService } from '../../data/RealmService';
import { productionKeyOfDish } from '../../tickets/copies/Dish';
import { leftOf, toldOf } from '../../tickets/copies/joinCopies';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { addWish, itemOfDish } from './announceDishes';
import { getCentreProduction } from './atEachStation';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import { makeSlips, type Slip } from './makeSlips';
import type { TicketDeProduction, Wish } from './ProductionItem';
import { shareOf } from './shareOf';

/** What the call of a course has to name: all that waits in it, and what nobody was told of yet. */
export function calledDishes(ticketId: string, niveau: number): Wish[] {
  const realm = RealmService.getReadable();
  const ticket = realm.find('Ticket', ticketId);
  if (!ticket) return [];
  const order = orderOfTicket(realm, ticket);
  // Brought into the shape of the waiting dishes, so that one loop handles both. With 3 left and 1
  // told, 2 are named here.
  const untold = order.portions.flatMap((portion) => {
    const { id, from, dish } = portion;
    const quantity = leftOf(portion) - toldOf(portion);
    return dish && quantity > 0
      ? [{ id, from, dish: dish.value, niveau: dish.value.niveauSuite, centres: undefined, quantity }]
      : [];
  });
  const wishes = new Map<string, Wish>();
  for (const { id, from, dish, quantity, centres, ...called } of [...waitingDishes(order), ...untold])
    if (called.niveau === niveau) {
      const portion = order.portions.find((each) => each.id === id);
      // A waiting dish may have no portion in the order; its share is then put together from the
      // entry itself.
      const share = portion
        ? shareOf(order, portion, dish, quantity)
        : { id, ...(from && { from }), quantity, key: productionKeyOfDish(dish) ?? '' };
      // Alike dishes add up on one line: 2 that wait and 1 untold give a single wish of 3, with
      // both shares in its `annonce`.
      addWish(wishes, itemOfDish(dish, niveau, centres), dish, share);
    }
  return [...wishes.values()];
}

/** The slips that ask each station for what it has of a course. */
export function callSlips(ticket: TicketDeProduction, niveau: number): Slip[] {
  const banner = `DEMANDE SUITE ${niveau} - ${SuiteService.getLibelle(niveau).toUpperCase()}`;
  return [...groupArticlesByProductionCentre(calledDishes(ticket.id, niveau))].flatMap(([id, own]) => {
    const station = getCentreProduction(id);
    return station ? makeSlips(station, own, ticket, { banner, suite: niveau }) : [];
  });
}
