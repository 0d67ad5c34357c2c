// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ThemeProvider } from '../../ui/theme/ThemeProvider';
import { UserInitializationService } from '../UserInitializationService';
import { UserService } from '../UserService';
import { PermissionButton } from './PermissionButton';
import { PermissionGuard } from './PermissionGuard';
import type { Requirements } from './Requirements';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
});
// The page is unmounted first, so that nothing on screen still reads the register when it closes.
afterEach(async () => {
  cleanup();
  await register.close();
});

/**
 * Writes the group straight into the record after the operator is made, so that it is stored
 * exactly as given, "administrateur" and "inconnu" included.
 */
function operatorIn(groupeId: string): string {
  const { id } = UserService.createUser({ nom: 'Durand', prenom: 'Anne' });
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.find('Utilisateur', id)!.groupeId = groupeId;
  });
  return id;
}

const page = (requirements: Requirements) => (
  <ThemeProvider>
    <PermissionGuard {...requirements}>
      <Text>Page</Text>
    </PermissionGuard>
  </ThemeProvider>
);

// Each row gives the stored group, the requirements and the text of the refusal, or null where the
// page must show. The row with two required permissions looks for a general text, since a list
// gets no line of its own. The two rows with level 3 differ only in the group: "manager" passes
// and "responsable" doesn't, whatever the number says.
test.each<[string, Requirements, string | null]>([
  ['manager', { requiredPermission: 'CONFIGURATION_MODIFIER' }, null],
  ['administrateur', { requiredPermission: 'CONFIGURATION_MODIFIER' }, null],
  [
    'caissier',
    { requiredPermission: 'CONFIGURATION_MODIFIER' },
    'Permission requise: Modifier la configuration',
  ],
  ['caissier', { requiredPermissions: ['VENTE_CREER', 'RAPPORTS_VOIR'] }, 'Accès Refusé'],
  // The group is compared as stored: an older name isn't enough.
  ['administrateur', { requiredGroup: 'manager' }, 'Groupe requis: Manager'],
  ['responsable', { requiredGroups: ['manager', 'responsable'] }, null],
  ['manager', { requiredLevel: 3 }, null],
  ['responsable', { requiredLevel: 3 }, 'Niveau minimum requis: 3'],
])('an operator of the group %s meets %j unless told "%s"', (groupeId, requirements, refusal) => {
  render(page({ ...requirements, userId: operatorIn(groupeId) }));
  // Checked both ways: the page must be there without a refusal and gone with one.
  expect(screen.queryByText('Page') !== null).toBe(refusal === null);
  if (refusal) expect(screen.getByText(refusal)).toBeTruthy();
});

test('without an operator only what needs no right is shown', () => {
  const { rerender } = render(page({}));
  expect(screen.queryByText('Page')).not.toBeNull();
  // The same tree is given a requirement, so a page that was already showing has to disappear.
  rerender(page({ requiredPermission: 'VENTE_CREER' }));
  expect(screen.queryByText('Page')).toBeNull();
});

test('a button is there only for those who may press it', () => {
  const button = (userId: string) => (
    <PermissionButton requiredPermission="VENTE_ANNULER" userId={userId}>
      <Text>Annuler le ticket</Text>
    </PermissionButton>
  );
  const { rerender } = render(button(operatorIn('caissier')));
  expect(screen.getByRole('button', { name: 'Annuler le ticket' })).toBeTruthy();
  // Only the userId changes between the two renders, so the answer has to follow the new operator.
  // The button must be gone altogether, not merely disabled.
  rerender(button(operatorIn('inconnu')));
  expect(screen.queryByRole('button')).toBeNull();
});
