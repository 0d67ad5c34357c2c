/*
 * Runs visibleMenu on one small menu with four sets of rights. The result is flattened to a string
 * of ids, a group ahead of its children, so one comparison covers what is left and in which order.
 */
import { expect, test } from 'vitest';
import type { PermissionCode } from '../operators/PermissionCode';
import type { MenuId, SettingsItem, SettingsMenu } from './SettingsMenu';
import { visibleMenu } from './visibleMenu';

const item = (id: MenuId, requiredPermission: PermissionCode): SettingsItem => ({
  id,
  icon: '',
  requiredPermission,
  page: () => null,
});
const MENU: SettingsMenu = [
  {
    id: 'produits',
    icon: '',
    children: [item('articles', 'ARTICLES_VOIR'), item('ecrans', 'CONFIGURATION_MODIFIER')],
  },
  { id: 'paiementsGroup', icon: '', children: [item('devises', 'CONFIGURATION_MODIFIER')] },
  item('utilisateurs', 'UTILISATEURS_GERER'),
];

test.each([
  [
    ['ARTICLES_VOIR', 'CONFIGURATION_MODIFIER', 'UTILISATEURS_GERER'],
    'produits articles ecrans paiementsGroup devises utilisateurs',
  ],
  [['ARTICLES_VOIR'], 'produits articles'],
  [['UTILISATEURS_GERER'], 'utilisateurs'],
  [[], ''],
])('with %j the menu is "%s"', (codes, expected) => {
  // With ARTICLES_VOIR alone, ecrans drops out of produits, paiementsGroup loses its only child
  // and goes too, and utilisateurs is refused.
  const menu = visibleMenu(MENU, (code) => codes.includes(code));
  const ids = menu.flatMap((entry) => [
    entry.id,
    ...('children' in entry ? entry.children.map(({ id }) => id) : []),
  ]);
  expect(ids.join(' ')).toBe(expected);
});
