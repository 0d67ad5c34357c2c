/*
 * Checks how the group editor's form becomes a stored group, which forms are refused, and that a
 * stored group survives the way there and back.
 */
import { expect, test } from 'vitest';
import { type GroupeForm, openGroupeForm, toGroupe, validateGroupeForm } from './groupeForm';

/**
 * A valid new form, so each case names only the fields it is about.
 */
const filled = (form: Partial<GroupeForm>): GroupeForm => ({
  ...openGroupeForm(null),
  libelle: ' Cuisson ',
  ...form,
});

// A minimum of 3 counts for nothing unless a selection is required, and a required one is at least
// 1. Without a maximum the 2 becomes 0, so a minimum of 3 is no contradiction.
test.each<[Partial<GroupeForm>, object]>([
  [{ choixMin: 3 }, { libelle: ' Cuisson ', choixMin: 0 }],
  [{ selectionRequise: true }, { choixMin: 1, choixMax: 0 }],
  [
    { selectionRequise: true, choixMin: 3, choixMax: 2, aucunMaximum: true },
    { choixMin: 3, choixMax: 0 },
  ],
  [{ forcerPrix: true, prixForce: '2,50' }, { prixForce: 2.5 }],
  [{ forcerPrix: true, prixForce: '0' }, { prixForce: 0 }],
  [{ prixForce: 'two' }, { prixForce: null }],
])('%j is stored as %j', (form, stored) => {
  expect(validateGroupeForm(filled(form))).toBeNull();
  expect(toGroupe(filled(form))).toMatchObject(stored);
});

// A lone comma gives no number, and NaN fails the check for at least 0 just as -1 does.
test.each<[Partial<GroupeForm>, string]>([
  [{ libelle: '  ' }, 'libelleRequired'],
  [{ selectionRequise: true, choixMin: 3, choixMax: 2 }, 'choixMinSupMax'],
  [{ forcerPrix: true }, 'prixForcePositif'],
  [{ forcerPrix: true, prixForce: '-1' }, 'prixForcePositif'],
  [{ forcerPrix: true, prixForce: ',' }, 'prixForcePositif'],
])('%j is refused: %s', (form, mistake) => {
  expect(validateGroupeForm(filled(form))).toBe(`ticket.components.groupeOptionsModal.errors.${mistake}`);
});

// toEqual also proves that id and optionCount don't get into what is stored.
test('a stored group opens as it was', () => {
  const stored = {
    libelle: 'Sauce',
    choixMin: 0,
    choixMax: 2,
    forcerPrix: true,
    prixForce: 2.5,
    actif: false,
  };
  expect(toGroupe(openGroupeForm({ ...stored, id: 's', optionCount: 3 }))).toEqual(stored);
});
