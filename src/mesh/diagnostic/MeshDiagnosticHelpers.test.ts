/*
 * Checks the pure functions that turn the state of the mesh into keys for the badge, the page and
 * the summary, without rendering a screen. One table feeds the same state to the badge and the
 * page function, so its rows show where the two part ways. The others cover the one-line summary
 * and the age in minutes.
 */
import { expect, test } from 'vitest';
import type { EtatGlobal } from '../topology/calculerSanteMaillage';
import type { Topologie } from '../topology/deciderTopologie';
import type { MeshHealth } from '../topology/MeshHealth';
import {
  deduireEtatPastille,
  deduireEtatTopologie,
  minutesDepuis,
  resumerDiagnostic,
} from './MeshDiagnosticHelpers';

// The last two columns are what the badge and the page say. A mesh with 0 peers is 'seule' on the
// badge but 'maillage' on the page, and a null topology with a hub announced is 'seule' against
// 'hubInjoignable'.
test.each<[Topologie | null, boolean, EtatGlobal, number, string, string]>([
  ['solo', true, 'incomplet', 0, 'degrade', 'hubInjoignable'],
  ['maillage', false, 'incomplet', 2, 'incomplet', 'incomplet'],
  ['maillage', false, 'connexion', 2, 'connexion', 'connexion'],
  ['maillage', false, null, 3, 'maillage', 'maillage'],
  ['maillage', false, null, 0, 'seule', 'maillage'],
  ['etoile', true, null, 0, 'etoile', 'etoile'],
  ['solo', false, null, 0, 'seule', 'horsLigne'],
  [null, true, null, 0, 'seule', 'hubInjoignable'],
  [null, false, null, 0, 'seule', 'horsLigne'],
])('topology %s, hub %s, %s, %i linked', (topologie, hubAnnonce, etatGlobal, peerCount, pastille, page) => {
  const state = { topologie, hubAnnonce, etatGlobal, peerCount };
  expect(deduireEtatPastille({ ...state, enabled: true })).toBe(pastille);
  expect(deduireEtatPastille({ ...state, enabled: false })).toBeNull();
  expect(deduireEtatTopologie(state)).toBe(page);
});

/**
 * Each state becomes one register with its position as deviceId, so with_() is a health without
 * registers.
 */
const with_ = (...etats: MeshHealth['caisses'][number]['etat'][]): MeshHealth => ({
  etatGlobal: null,
  concentrateur: null,
  caisses: etats.map((etat, at) => ({ deviceId: `${at}`, nom: '', ip: null, etat, depuis: 0, vuePar: [] })),
});
const hub = (relie: boolean): MeshHealth => ({
  ...with_(),
  concentrateur: { relie, deviceId: null, nom: null, ip: null },
});

test.each<[MeshHealth | null, string, number]>([
  [null, 'resumeSeule', 0],
  [with_(), 'resumeSeule', 0],
  [with_('reliee', 'reliee', 'reliee'), 'resumeToutesReliees', 3],
  [with_('reliee', 'connexion'), 'resumeConnexion', 0],
  [with_('injoignable', 'connexion', 'injoignable'), 'resumeIncomplet', 2],
  [hub(true), 'resumeConcentrateurRelie', 0],
  [hub(false), 'resumeConcentrateurInjoignable', 0],
])('%j is summed up as %s', (health, cle, count) => {
  expect(resumerDiagnostic(health)).toEqual({ cle, count });
});

// At -5000 the start lies after now: the floor alone would give -1, which is held at 0.
test.each([
  [59_000, 0],
  [61_000, 1],
  [-5000, 0],
])('%i ms are %i whole minutes', (ms, minutes) => {
  expect(minutesDepuis(1_000_000 - ms, 1_000_000)).toBe(minutes);
  expect(minutesDepuis(null, 1_000_000)).toBe(0);
});
