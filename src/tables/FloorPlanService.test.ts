/*
 * Checks `FloorPlanService` on a fresh register per test, with a plan, orders and settings written
 * first and the answers read back. The first test hands over a fixed time, so that ages and counts
 * can be compared as exact numbers. The second goes through the conditions under which a table's
 * room is named.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { addPlan } from '../testing/addPlan';
import { addWaitingOrder } from '../testing/addWaitingOrder';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { writeSettings } from '../testing/writeSettings';
import { FloorPlanService } from './FloorPlanService';

const NOON = new Date(2026, 4, 4, 12);
const at = (hours: number, minutes: number) => new Date(2026, 4, 4, hours, minutes);

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

test('each table tells of its newest order, however its code is spelled there', () => {
  addPlan({ Salle: ['T1', 'T2', 'T3'], Cave: ['T9'] });
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.find('Salle', 'Cave')!.actif = false;
  });
  // Age runs from the creation at 10:55, not from the change at 11:50: 65 minutes at noon.
  const t1 = addWaitingOrder(' t1 ', 48.5, at(10, 55), {
    dateModification: at(11, 50),
    compteurImpressionsNote: 1,
  });
  addWaitingOrder('T2', 20, at(11, 31));
  // The later order of T2 gives the amount 12.3 and the 20 minutes; the one of 11:31 still counts
  // among the two waiting.
  addWaitingOrder('T2', 12.3, at(11, 40));
  // A3 and a3 are one code once normalised, so `horsPlan` names it once.
  for (const table of ['12', 'A3', 'a3']) addWaitingOrder(table, 1, at(11, 0));
  addWaitingOrder('T3', 5, at(11, 0), { codecaisse: 1, termine: 1 });

  const { etats, ...plan } = FloorPlanService.getEtatsCourants(NOON);
  expect(etats.get('t1')).toMatchObject({
    ticketId: t1,
    codeTable: 'T1',
    table: ' t1 ',
    montant: 48.5,
    depuisMinutes: 65,
    palier: 2,
    noteImprimee: true,
    enAttente: true,
  });
  expect(etats.get('t2')).toMatchObject({
    montant: 12.3,
    depuisMinutes: 20,
    palier: 0,
    noteImprimee: false,
    nbTicketsEnAttente: 2,
  });
  expect(etats.get('t3')).toMatchObject({ occupee: false, table: 'T3', nbTicketsEnAttente: 0 });
  // T9 is in the total of 4 although its room isn't in use; `parSalle` leaves that room out.
  expect(plan).toMatchObject({ horsPlan: ['12', 'A3'], total: 4, occupees: 2 });
  expect(plan.parSalle).toEqual([{ salleId: 'Salle', nom: 'Salle', total: 3, occupees: 2 }]);
});

test('a slip names the room only where a table can be in several', () => {
  addPlan({ Salle: ['1'] });
  writeSettings({ plan_salle_active: 'true' });
  expect(FloorPlanService.getSalleNomPourTable('1')).toBeNull();
  addPlan({ Terrasse: ['T1', ' 1'] });
  // Table 1 now stands in both rooms, and the first match wins.
  expect(['1', 't1 ', '7', null].map(FloorPlanService.getSalleNomPourTable)).toEqual([
    'Salle',
    'Terrasse',
    null,
    null,
  ]);
  writeSettings({ plan_salle_active: 'TRUE' });
  expect(FloorPlanService.getSalleNomPourTable('1')).toBeNull();
});
