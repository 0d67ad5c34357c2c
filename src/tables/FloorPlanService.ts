/*
 * Reads rooms, drawn elements and waiting orders from the register and joins them into the state
 * of the floor plan. Rooms and elements come through remembered readings, the orders through a
 * query on each call. `getEtatsCourants` takes one reading of each and derives the table states
 * first, because the counts are made from them. Tables are matched by normalised code, so that
 * spelling and blanks don't matter.
 */
import { answerOr } from '../data/answerOr';
import { copyFields } from '../data/copyFields';
import { RealmService } from '../data/RealmService';
import type { Ticket } from '../data/records';
import { remembered } from '../data/remembered';
import { isOn } from '../data/settings/isOn';
import { normaliserCode } from '../tickets/orders/normaliserCode';
import { EN_ATTENTE } from '../tickets/orders/pendingTickets';
import { codesHorsPlan } from './plan/codesHorsPlan';
import { compterParSalle } from './plan/compterParSalle';
import { computeEtatsTables } from './plan/computeEtatsTables';
import type { ElementVue } from './plan/ElementVue';
import { listerServeurs } from './plan/listerServeurs';
import type { SalleVue } from './plan/SalleVue';

const FAILURE = 'Erreur lors de la lecture du plan de salle:';

const readSalles = remembered(['Salle'], (realm) =>
  realm
    .all('Salle')
    .where({ actif: true })
    .sortBy('ordre')
    .toArray()
    .map(({ id, nom, largeur, hauteur }): SalleVue => {
      // A size of 0 counts as missing too: a room stored with width 0 and height 25 becomes 40 by
      // 25.
      return { id, nom, largeur: largeur || 40, hauteur: hauteur || 30 };
    }),
);

const readElements = remembered(['ElementPlan'], (realm) =>
  realm
    .all('ElementPlan')
    .sortBy('ordre')
    .toArray()
    .map(
      (element): ElementVue => ({ ...copyFields('ElementPlan', element), rotation: element.rotation ?? 0 }),
    ),
);

/** The rooms with their tables, as the back office has drawn them, and how the tables stand. */
export const FloorPlanService = {
  // The methods call each other through the object's name instead of `this`, so one can be handed
  // to `map` on its own.
  isActive(): boolean {
    return isOn('plan_salle_active');
  },

  /** Those in use. */
  getSalles(): readonly SalleVue[] {
    return answerOr([], FAILURE, readSalles);
  },

  /** Of all rooms, also of those that aren't in use; or of this one. */
  getElements(salleId: string | null = null): readonly ElementVue[] {
    const elements = answerOr([], FAILURE, readElements);
    // Null and an empty id both mean no filter.
    return salleId ? elements.filter((element) => element.salleId === salleId) : elements;
  },

  aAuMoinsUneTable(): boolean {
    // Elements come from every room, so the ids of those in use are needed to pass over tables in
    // the others. A table without a code doesn't count either.
    const salles = new Set(FloorPlanService.getSalles().map(({ id }) => id));
    return FloorPlanService.getElements().some(
      ({ type, codeTable, salleId }) => type === 'table' && Boolean(codeTable) && salles.has(salleId),
    );
  },

  /** Null when there is only one room to look for the table in. */
  getSalleNomPourTable(code: string | null | undefined): string | null {
    const cle = normaliserCode(code);
    // Without this stop, an empty code would match a drawn table that has no code.
    if (!cle || !FloorPlanService.isActive()) return null;
    const salles = FloorPlanService.getSalles();
    if (salles.length < 2) return null;
    const table = FloorPlanService.getElements().find(
      ({ type, codeTable }) => type === 'table' && normaliserCode(codeTable) === cle,
    );
    // A match in a room that isn't in use gives null, since `salles` doesn't hold that room.
    return salles.find(({ id }) => id === table?.salleId)?.nom ?? null;
  },

  _getTicketsOuverts(): Ticket[] {
    return answerOr([], FAILURE, () => RealmService.getReadable().all('Ticket').where(EN_ATTENTE).toArray());
  },

  /** Everything that the plan shows, with the minutes counted to this time. */
  getEtatsCourants(maintenant = new Date()) {
    // These three readings feed everything below, so the states, the counts and the codes off the
    // plan speak of the same elements and orders.
    const salles = FloorPlanService.getSalles();
    const elements = FloorPlanService.getElements();
    const tickets = FloorPlanService._getTicketsOuverts();
    const etats = computeEtatsTables({ elements, tickets, maintenant });
    return {
      salles,
      elements,
      etats,
      horsPlan: codesHorsPlan({ elements, tickets }),
      parSalle: compterParSalle({ salles, elements, etats }),
      total: etats.size,
      occupees: [...etats.values()].filter(({ occupee }) => occupee).length,
      serveurs: listerServeurs(tickets),
    };
  },
};
