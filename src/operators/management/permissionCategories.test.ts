/*
 * Checks the label a category of rights is shown under, and the order in which categories are
 * listed.
 */
import { expect, test } from 'vitest';
import { getPermissionCategoryLabel } from './getPermissionCategoryLabel';
import { sortCategories } from './sortCategories';

test.each([
  ['GESTION', 'Gestion des articles'],
  ['', 'Autres'],
  [null, 'Autres'],
  ['CLICK_AND_COLLECT', 'Click And Collect'],
  ['ÉCRANS_2e_salle', 'éCrans 2e Salle'],
])('the rights of %s stand under "%s"', (categorie, label) => {
  expect(getPermissionCategoryLabel(categorie)).toBe(label);
});

test('the usual categories come first', () => {
  const shuffled = ['STOCK', 'ADMINISTRATION', '', 'BAR', 'VENTE'];
  // BAR and STOCK both get place 3, behind the usual three, so the alphabet decides between them.
  expect(sortCategories(shuffled)).toEqual(['VENTE', 'ADMINISTRATION', '', 'BAR', 'STOCK']);
});
