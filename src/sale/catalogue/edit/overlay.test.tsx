// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Fault } from '../../../../fakes/back_office/startBackOffice';
import { BoutonEcranService } from '../../../catalogue/BoutonEcranService';
import { EcranService } from '../../../catalogue/EcranService';
import { SorvakCloudService } from '../../../cloud/SorvakCloudService';
import { ConfigAuthorityService } from '../../../data/ConfigAuthorityService';
import { RealmService } from '../../../data/RealmService';
import { AuthService } from '../../../operators/AuthService';
import { UserInitializationService } from '../../../operators/UserInitializationService';
import { UserService } from '../../../operators/UserService';
import { serializeForExport } from '../../../records/serializeForExport';
import { AroundScreen } from '../../../testing/AroundScreen';
import { expectConsole } from '../../../testing/expectConsole';
import { findButton } from '../../../testing/findButton';
import { pairedRegister } from '../../../testing/pairedRegister';
import { Button } from '../../../ui/Button';
import { TicketProvider } from '../../start/TicketProvider';
import { CenterArea } from '../CenterArea';
import { useEcranSelectionne } from '../useEcranSelectionne';
import { useEcrans } from '../useEcrans';
import { CatalogEditModeProvider } from './CatalogEditModeProvider';
import { CatalogEditOverlay } from './CatalogEditOverlay';
import { EditBanner } from './EditBanner';
import { useCatalogEditMode } from './useCatalogEditMode';

// A sync that an edit has begun may outlast its test.
expectConsole(
  '[CatalogCloudEditGateway] fin de session : échec réseau',
  '[ProgrammationSync] remote-config',
  '[ProgrammationSync] ventes',
);

const PUSH = 'POST catalog/push';

let running: Awaited<ReturnType<typeof pairedRegister>>;
// The order matters: the register is paired before the default data is written, and the login
// needs the 'manager' group to which the new user is assigned.
beforeEach(async () => {
  running = await pairedRegister();
  await UserInitializationService.initializeDefaultUserData();
  await AuthService.login(UserService.createUser({ nom: 'Dupont', prenom: 'Anne', groupeId: 'manager' }));
});
afterEach(async () => {
  // The tree is unmounted before the register it works on is closed. The lock is lifted because
  // the setup of the group below sets it, and the next test has to start without it.
  cleanup();
  ConfigAuthorityService.setCatalogLocked(false);
  await running.close();
  vi.restoreAllMocks();
});

/**
 * A small sale screen in which grid and overlay share one selection, so a screen that the overlay
 * selects is the one whose buttons the grid shows. 'Éditer' enters the edit mode directly through
 * the context.
 */
function Catalogue() {
  const { dispatch } = useCatalogEditMode();
  const selected = useEcranSelectionne(useEcrans());
  return (
    <>
      <EditBanner />
      <Button title="Éditer" onPress={() => dispatch({ type: 'ENTER' })} />
      <CenterArea ecranSelectionne={selected} onCategorySelect={selected.set} onArticleSelect={() => {}} />
      <CatalogEditOverlay onEcranSelect={selected.set} />
    </>
  );
}

function openCatalogue(): void {
  render(
    <AroundScreen>
      <TicketProvider>
        <CatalogEditModeProvider>
          <Catalogue />
        </CatalogEditModeProvider>
      </TicketProvider>
    </AroundScreen>,
  );
}

const realm = () => RealmService.getRealm();
/**
 * Each click has its own awaited act, so what it brings up is drawn before the next name is looked
 * for. That is why one call can name a button that only appears after an earlier one, as in
 * 'Ajouter', 'Créer un article'.
 */
const press = async (...names: readonly string[]) => {
  for (const name of names) await act(async () => void fireEvent.click(findButton(name)));
};
const type = (label: string, text: string) =>
  fireEvent.change(screen.getByRole('textbox', { name: label }), { target: { value: text } });
/**
 * The options are awaited because they are looked for only after the select has been opened.
 */
const choose = async (select: string, option: string) => {
  fireEvent.click(screen.getByLabelText(select));
  fireEvent.click(await screen.findByRole('option', { name: option }));
};
/**
 * Reads what is stored, in stored order. While an edit is on its way this differs from what the
 * tiles show, and the tests below compare the two.
 */
const buttons = () =>
  Array.from(realm().all('BoutonEcran').sortBy('ordre'), ({ libelleBouton, ordre }) => [
    libelleBouton,
    ordre,
  ]);

it('a new register is filled from the sale screen', async () => {
  realm().write(() => realm().create('Famille', { id: 'f', libelle: 'Boissons' }));
  openCatalogue();
  await press('Ajouter un écran');
  // The spaces around the name must not be stored: the last list of screens in this test expects
  // plain 'Bar'.
  type("Nom de l'écran", ' Bar ');
  await press('Créer');
  expect(screen.queryByRole('dialog')).toBeNull();
  const ecranId = realm().all('Ecran').first()!.id;
  act(() =>
    realm().write(() => {
      // The places leave a gap on purpose. A new button has to come after the highest place, 7 + 1
      // = 8, whereas counting the buttons would give 2.
      for (const ordre of [0, 7]) {
        const place = { ecranId, ordre, couleur: '#000000', libelle: `D${ordre}` };
        realm().create('BoutonEcran', BoutonEcranService.buildSubScreenPayload(place));
      }
    }),
  );

  await press('Ajouter', 'Créer un article');
  type("Libellé (nom de l'article) *", ' thé froid ');
  await press('Créer');
  // The missing family keeps the dialog open with the label already typed, and the steps that
  // follow build on that.
  expect(screen.getByText('Sélectionnez une famille pour cet article')).toBeTruthy();
  await choose('Famille *', 'Boissons');
  type('Prix', 'CHF 4.5');
  await press('Créer');
  expect(screen.getByText(/^Ce prix n'est pas lisible/)).toBeTruthy();
  // A comma is read as the decimal sign, so '4,5' is stored as 4.5, while 'CHF 4.5' above is
  // turned down because of the letters.
  type('Prix', '4,5');
  // The price type is switched twice before saving, and the last choice has to win: 'unique' is
  // expected below.
  await press('Ouvert', 'Unique', 'Créer');

  expect(screen.queryByRole('dialog')).toBeNull();
  expect(realm().all('Article').first()).toMatchObject({
    libelle: 'THÉ FROID',
    prix: 4.5,
    prixType: 'unique',
  });
  expect(buttons().at(-1)).toEqual(['THÉ FROID', 8]);
  expect(screen.getByText('4.50 CHF')).toBeTruthy();

  await press('Ajouter un écran');
  type("Nom de l'écran", 'Terrasse');
  await press('Créer');
  // A screen that was just made becomes the selected one. The grid then shows its empty level, so
  // the price of the article on 'Bar' is gone.
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Terrasse');
  expect(screen.queryByText('4.50 CHF')).toBeNull();

  // The right may be taken away while a dialog is open.
  expectConsole('Erreur lors de la sauvegarde');
  await press('Ajouter un écran');
  type("Nom de l'écran", 'Cave');
  act(() =>
    realm().write(() => {
      // The right is taken from the group and not from the user, so the operator who is logged in
      // loses it without a new login.
      const groupe = realm().find('GroupeUtilisateur', 'manager')!;
      groupe.permissions = groupe.permissions.filter(({ id }) => id !== 'ARTICLES_MODIFIER');
    }),
  );
  await press('Créer');
  // The right is checked again when the edit is made, so 'Cave' is not stored. The refusal also
  // ends the edit mode, which takes the tab for adding a screen away.
  expect(Array.from(realm().all('Ecran'), ({ nomEcran }) => nomEcran)).toEqual(['Bar', 'Terrasse']);
  expect(screen.queryByText('Ajouter un écran')).toBeNull();
});

describe('while the back office owns the catalogue', () => {
  // Gives the labels in the order of the document, pending edits included. The pattern lists the
  // only labels these tests use, so other texts on the screen don't count.
  const tiles = () => screen.queryAllByText(/^(A|B|C|NEU)$/).map(({ textContent }) => textContent);
  const pushes = () => running.office.heard.filter(({ request }) => request === PUSH);
  // One entry for each push, holding the id and new place of each button in it: a swap of A and B
  // gives [['A', 1], ['B', 0]].
  const orders = () =>
    pushes().map(({ body }) =>
      (body.operations as { id: string; payload: { ordre: number } }[]).map(({ id, payload }) => [
        id,
        payload.ordre,
      ]),
    );

  // Runs after the outer setup, so `running` is already there. Each button is written to the
  // register and to the back office, and both sides hold version 1 for it. Without that agreement
  // a first edit could be refused as a conflict, as happens on purpose in the test of a refused
  // edit.
  beforeEach(async () => {
    const versions: Record<string, number> = {};
    const { house } = running.office;
    realm().write(() => {
      // The group gets each permission there is, so the edits aren't stopped by the right that the
      // way through the cloud asks for.
      realm().find('GroupeUtilisateur', 'manager')!.permissions = realm().all('Permission').toArray();
      const ecran = EcranService.buildEcranPayload({ nomEcran: 'Bar', couleur: '#000000' });
      realm().create('Ecran', { ...ecran, id: 'e' });
      for (const [ordre, id] of ['A', 'B', 'C'].entries()) {
        const place = { ecranId: 'e', ordre, couleur: '#000000', libelle: id };
        const bouton = realm().create('BoutonEcran', {
          ...BoutonEcranService.buildSubScreenPayload(place),
          id,
        });
        house.write(`bouton_ecran:${id}`, serializeForExport(bouton, 'BoutonEcran'), 1);
        versions[`bouton_ecran:${id}`] = 1;
      }
    });
    await SorvakCloudService.setCatalogVersions(versions);
    // The lock is set after the direct writes and before the first drawing, so the screen comes up
    // with the back office as owner.
    ConfigAuthorityService.setCatalogLocked(true);
    openCatalogue();
    await press('Éditer');
  });

  // Opens a tile's menu with a long press: the pointer goes down, stays for 350 ms of real time
  // and is lifted. Waiting inside act lets the menu be drawn before the release.
  const openMenu = async (name: string) => {
    const tile = screen.getByText(name).closest('button')!;
    fireEvent.pointerDown(tile);
    fireEvent.mouseDown(tile, { button: 0, buttons: 1 });
    await act(() => new Promise((resolve) => setTimeout(resolve, 350)));
    fireEvent.mouseUp(tile, { button: 0 });
    // The finger that is lifted presses nothing in the menu.
    fireEvent.click(findButton('Déplacer'), { detail: 1 });
  };
  // After the menu closes, the tap on `onto` is the second half of the move, which the grid turns
  // into a swap.
  const move = async (name: string, onto: string) => {
    await openMenu(name);
    await press('Déplacer');
    await press(onto);
  };

  /** Holds the back office's answers until the returned function is called. */
  function hold(fault?: Fault): () => void {
    // The promise runs its function at once, so `letGo` is already the real resolver when it is
    // returned.
    let letGo = () => {};
    const held = new Promise<void>((resolve) => {
      letGo = resolve;
    });
    // Every request waits on the same promise. Once it is released, later requests meet the same
    // fault without waiting, until `fate` is replaced; with no fault they go through.
    running.office.fate = () => held.then(() => fault);
    return letGo;
  }

  it('only what was changed of a button goes to the back office', async () => {
    await openMenu('B');
    type('Libellé du bouton', 'NEU');
    await press('Sauvegarder');
    await vi.waitFor(() => expect(buttons()[1]).toEqual(['NEU', 1]));
    // The operations of all pushes are put in one list, so a second push or an extra operation
    // would make the comparison fail.
    const sent = pushes().flatMap(({ body }) => body.operations as { payload: object }[]);
    expect(sent.map(({ payload }) => payload)).toEqual([{ libelleBouton: 'NEU' }]);
  });

  it('moves show at once, and each starts from where the one before ended', async () => {
    expectConsole('[CatalogEdit] Échec du mode édition Error');
    const letGo = hold();
    // A at 0 and B at 1 change places, which gives B, A, C. The next move takes A from place 1 to
    // C's place 2, which gives B, C, A.
    await move('A', 'B');
    expect(tiles()).toEqual(['B', 'A', 'C']);
    await move('A', 'C');
    expect(tiles()).toEqual(['B', 'C', 'A']);
    // The back office hasn't answered yet, so nothing is stored: the new order exists only as
    // pending edits.
    expect(buttons()).toEqual([
      ['A', 0],
      ['B', 1],
      ['C', 2],
    ]);
    letGo();
    await vi.waitFor(
      () =>
        expect(buttons()).toEqual([
          ['B', 0],
          ['C', 1],
          ['A', 2],
        ]),
      5000,
    );
    // The second push starts from the result of the first: A is at 1 by then, so C gets 1. Worked
    // out from the places stored when the tile was tapped, C would have got 0, the same place as
    // B.
    expect(orders()).toEqual([
      [
        ['A', 1],
        ['B', 0],
      ],
      [
        ['A', 2],
        ['C', 1],
      ],
    ]);
    expect(screen.queryByText(/modifié entre-temps/)).toBeNull();
  });

  it('a refused edit goes away again', async () => {
    expectConsole('[CatalogEdit]');
    // The back office's A changes behind the register's back, so the version the register knows no
    // longer matches when the swap arrives.
    running.office.house.write('bouton_ecran:A', { id: 'A' });
    await move('A', 'B');
    await vi.waitFor(() => expect(screen.getByText(/modifié entre-temps/)).toBeTruthy());
    expect(buttons()[0]).toEqual(['A', 0]);
  });

  it('what the back office has made, though its answer was lost, is not made again', async () => {
    expectConsole('[CatalogCloudEditGateway] push', 'Erreur lors de la sauvegarde');
    // The back office carries out this push, but the register sees a failure and keeps the dialog
    // open. The second 'Créer' comes from the same request and so reuses its ids, which lets the
    // repeat be recognised.
    running.office.fail(PUSH, 'answer lost');
    await press('Ajouter', 'Nouveau sous-écran');
    type('Nom du sous-écran', 'neu');
    await press('Créer');
    await vi.waitFor(() => expect(screen.getByText(/^Connexion au cloud requise/)).toBeTruthy());
    await press('Créer');
    await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    // Counts the rows of the back office, since a duplicate would arise there. The typed 'neu' is
    // kept in capitals.
    const made = [...running.office.house.rows.values()].map(({ payload }) => payload?.libelleBouton);
    expect(made.filter((name) => name === 'NEU')).toHaveLength(1);
  });

  it('what waits behind an edit that found nobody ends with it; a dialog keeps what was typed', async () => {
    expectConsole(
      '[CatalogCloudEditGateway] push',
      '[CatalogEdit] Échec du mode édition Error: catalog_edit_offline',
      'Erreur lors de la sauvegarde',
    );
    const letGo = hold('request lost');
    await move('A', 'B');
    await press('Ajouter', 'Nouveau sous-écran');
    type('Nom du sous-écran', 'neu');
    await press('Créer');
    // Two edits show at once although neither is stored: the swap, and behind it in the queue the
    // new folder at the end.
    expect(tiles()).toEqual(['B', 'A', 'C', 'NEU']);
    letGo();
    await vi.waitFor(() => expect(screen.getAllByText(/^Connexion au cloud requise/)).toBeTruthy());
    await vi.waitFor(() => expect(tiles()).toEqual(['A', 'B', 'C']));
    expect(screen.getByLabelText<HTMLInputElement>('Nom du sous-écran').value).toBe('neu');
    // The folder's edit failed along with the swap ahead of it and was never sent, so only one
    // push was heard.
    expect(pushes()).toHaveLength(1);

    // From here on requests are answered again, so the dialog that stayed open can be sent a
    // second time.
    running.office.fate = () => undefined;
    await press('Créer');
    // The swap was dropped, so A, B and C still hold 0 to 2 and the new button gets 3.
    await vi.waitFor(() => expect(buttons().at(-1)).toEqual(['NEU', 3]));
    await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    await press('Terminer');
    // The end of the session has to be the last request heard, because it waits in the queue until
    // the edits are done.
    await vi.waitFor(() =>
      expect(running.office.heard.at(-1)!.request).toBe('POST catalog/edit-session/end'),
    );
  });
});
