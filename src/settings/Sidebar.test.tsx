// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { afterEach, expect, test } from 'vitest';
import { AroundScreen } from '../testing/AroundScreen';
import { freshRegister } from '../testing/freshRegister';
import type { SettingsItem } from './SettingsMenu';
import { Sidebar } from './Sidebar';

// Unmounts after a test that failed before reaching its own cleanup; after one that passed it
// finds nothing left to do.
afterEach(cleanup);

const articles: SettingsItem = {
  id: 'articles',
  icon: 'cube-outline',
  requiredPermission: 'ARTICLES_VOIR',
  page: () => null,
};

test('a group opens and closes in the wide menu; as an icon it is a page, and stands for those inside', async () => {
  const register = await freshRegister();
  // Both callbacks write to this one list, so the comparison at the end checks the kind of call,
  // the id and the order of all three clicks.
  const chosen: string[] = [];
  const menu = (props: Partial<ComponentProps<typeof Sidebar>>) => (
    <Sidebar
      menuStructure={[{ id: 'produits', icon: 'layers-outline', children: [articles] }]}
      selectedItem="articles"
      onItemSelect={(id) => chosen.push(`page ${id}`)}
      onGroupToggle={(id) => chosen.push(`toggle ${id}`)}
      {...props}
    />
  );
  const current = () => screen.queryAllByRole('button', { current: 'page' }).map((row) => row.ariaLabel);

  const { rerender } = render(menu({}), { wrapper: AroundScreen });
  expect(current()).toEqual(['Articles']);
  fireEvent.click(screen.getByRole('button', { name: 'Produits', expanded: true }));
  fireEvent.click(screen.getByText('Articles'));

  // The click above only recorded a toggle. The group shuts through this prop, as the component
  // keeps no open state.
  rerender(menu({ expandedGroups: { produits: false } }));
  expect(screen.queryByText('Articles')).toBeNull();

  // expandedGroups is back to its default, so the group counts as open, yet its children are
  // hidden because the menu is narrow. The mark moves from Articles to Produits.
  rerender(menu({ expanded: false }));
  expect(current()).toEqual(['Produits']);
  fireEvent.click(screen.getByRole('button', { name: 'Produits' }));
  expect(chosen).toEqual(['toggle produits', 'page articles', 'page produits']);
  cleanup();
  await register.close();
});
