// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BoutonEcranService } from '../../catalogue/BoutonEcranService';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { drawnComponents } from '../../testing/drawnComponents';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { ChangeRightContext } from '../../ui/ChangeRightContext';
import { EcransSettings } from './EcransSettings';
import { PHONE, WIDE } from './layoutOptions';

/**
 * Replaced before each test, so no test sees the records of another.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  resizeWindow(1280, 800);
});
// The screen is unmounted before the register closes, so that nothing drawn still reads from it.
// The lock is lifted here for the tests that set it; otherwise the next test could start locked.
afterEach(async () => {
  cleanup();
  ConfigAuthorityService.setCatalogLocked(false);
  await register.close();
});

/**
 * Asked for anew at each use, since a realm kept from one test would belong to a closed register
 * in the next.
 */
const realm = () => RealmService.getRealm();
/**
 * Each name is looked up after the click before it has been drawn, so a sequence can lead through
 * dialogs that open on the way.
 */
const press = (...names: readonly string[]) => {
  for (const name of names) fireEvent.click(findButton(name));
};
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
/**
 * The last heading in the document, which tells the screen or folder that is shown.
 */
const heading = () => screen.getAllByRole('heading').at(-1)!.textContent;
/**
 * Keyed by label, so two buttons with the same label would collapse into one entry. The tests that
 * use it give every button a label of its own.
 */
const places = () =>
  Object.fromEntries(
    realm()
      .all('BoutonEcran')
      .toArray()
      .map((bouton) => [bouton.libelleBouton, bouton.ordre]),
  );
/**
 * Only one write fails and later ones go through again. Call it right before the step under test,
 * or an earlier write would use it up.
 */
const refuseNextWrite = () =>
  vi.spyOn(platform.database, 'write').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });

/** A screen whose top holds these buttons, a folder for each name in capitals. */
function addEcran(id: string, ...names: readonly string[]): void {
  realm().write(() => {
    const fields = { ecranVisible: true, idMenuKiosk: id, couleur: '#2D4469', dateCreation: new Date() };
    // The count is taken before the record exists, so the first screen gets 0 and the second 1.
    realm().create('Ecran', { ...fields, id, nomEcran: id, ordre: realm().all('Ecran').count() });
    for (const [ordre, libelle] of names.entries()) {
      const place = { ecranId: id, parentId: '0', couleur: '#34C759', ordre };
      // A name that is also the id of an article makes an article button, any other name a folder.
      // Articles must therefore be added before the screen.
      const article = realm().find('Article', libelle);
      // The label is set last, over the one from the payload, so that it keeps the exact spelling
      // given here.
      realm().create('BoutonEcran', {
        ...(article
          ? BoutonEcranService.buildArticleButtonPayload({ ...place, article })
          : BoutonEcranService.buildSubScreenPayload({ ...place, libelle })),
        libelleBouton: libelle,
      });
    }
  });
}
const open = () => render(<EcransSettings />, { wrapper: AroundScreen });

test('a level is put in order as the sale shows it, step by step and by name', async () => {
  for (const id of ['Eclair', 'Éclair', 'inactive', 'apple']) addArticle(id, 3);
  addEcran('Bar', 'Zoo', 'Eclair', 'inactive', 'Éclair');
  // The button exists already and keeps its place 2, but tileOf leaves out articles that aren't
  // active, so the dialog never lists it.
  realm().write(() => {
    realm().find('Article', 'inactive')!.actif = false;
  });
  open();
  // Climbs from the name to the nearest ancestor that holds such an arrow, which is the row of
  // that name. Searching the whole dialog would find the arrows of every row.
  const move = (name: string, arrow: string) => {
    const dialog = within(screen.getByRole('dialog'));
    let row = dialog.getByText(name);
    while (!within(row).queryByLabelText(arrow)) row = row.parentElement!;
    fireEvent.click(within(row).getByLabelText(arrow));
  };

  press('Réorganiser');
  move('Éclair', 'Monter');
  // Zoo, Eclair, Éclair were at 0, 1 and 3. After the step the three visible ones are numbered 0
  // to 2 without gaps, while the inactive one isn't touched and now shares 2 with Eclair.
  expect(places()).toEqual({ Zoo: 0, Éclair: 1, Eclair: 2, inactive: 2 });
  press('Terminer', 'Article');
  fireEvent.click(screen.getByRole('checkbox', { name: 'apple' }));
  await act(async () => press('Ajouter 1 article'));
  // The highest place on the level is 2, so the new button gets 3, although four buttons are
  // already there.
  expect(places()).toMatchObject({ APPLE: 3 });

  press('Réorganiser', 'Par nom');
  expect(places()).toEqual({ APPLE: 0, Eclair: 1, Éclair: 2, Zoo: 3, inactive: 2 });
  press('Terminer', 'Réorganiser');
  move('Zoo', 'Monter');
  // Zoo swaps with Éclair, its neighbour in the order by name, and not with the one from before
  // the sort.
  expect(places()).toEqual({ APPLE: 0, Eclair: 1, Zoo: 2, Éclair: 3, inactive: 2 });
});

test.each([
  ['on a wide window', WIDE, { FOLDER: 4, 'CAFÉ CRÈME': 5, THÉ: 6 }],
  ['on a phone', PHONE, { FOLDER: 4, 'Café crème': 5, Thé: 7 }],
])('articles are placed behind the last button %s', async (_, { createArticleButtons }, expected) => {
  for (const id of ['Café crème', 'Thé']) addArticle(id, 3);
  addEcran('Bar', 'FOLDER');
  // With one button at 4, a place taken from the number of buttons would be 1; the expected 5
  // shows that the highest place counts.
  realm().write(() => {
    realm().all('BoutonEcran').first()!.ordre = 4;
  });
  // The id in the middle has no article. The wide editor closes the gap (5, 6), while the phone's
  // leaves it: 5 + 0 and 5 + 2 give 5 and 7.
  const articleIds = ['Café crème', 'gone', 'Thé'];
  await createArticleButtons({ ecranId: 'Bar', parentId: '0', articleIds, couleur: '#34C759' });
  expect(places()).toEqual(expected);
});

test('a screen is made, renamed and deleted, and then the first one shows', async () => {
  open();
  for (const name of ['Bar', 'Vins']) {
    press('Ajouter un écran');
    // The spaces around the name are there to be trimmed: the records below hold it without them.
    type("Nom de l'écran", ` ${name} `);
    await act(async () => press('Créer'));
  }
  // Places start at 1 here, since createEcran raises a lower one to 1.
  expect(Array.from(realm().all('Ecran'), ({ nomEcran, ordre }) => [nomEcran, ordre])).toEqual([
    ['Bar', 1],
    ['Vins', 2],
  ]);
  fireEvent.click(screen.getByText('Vins'));
  press('Sous-écran');
  type('Nom du sous-écran', 'rouges');
  await act(async () => press('Créer'));
  // The folder was typed in small letters and is stored in capitals.
  press('ROUGES');
  expect(heading()).toBe('ROUGES');
  press('Modifier : Vins');
  type("Nom de l'écran", 'Cave');
  await act(async () => press('Modifier'));
  // Renaming from inside a folder of Vins leaves both the folder and that screen: the first screen
  // shows again.
  expect(heading()).toBe('Bar');

  press('Supprimer : Cave');
  expect(screen.getByText(/l'écran "Cave" et tous ses contenus/)).toBeTruthy();
  press('Supprimer');
  // ROUGES, the only button, goes with its screen.
  expect([realm().all('Ecran').count(), realm().all('BoutonEcran').count()]).toEqual([1, 0]);
});

test.each([
  ['screen', ['Modifier : Bar'], 'Modifier', "Nom de l'écran"],
  ['folder', ['THÉS', 'Modifier le sous-écran'], 'Sauvegarder', 'Nom du sous-écran'],
  ['button', ['CAFÉ4.00 CHF'], 'Sauvegarder', 'Libellé du bouton'],
])(
  'a new name for a %s leaves the colour that a sync has brought meanwhile',
  async (_, steps, save, label) => {
    addArticle('CAFÉ', 4);
    addEcran('Bar', 'THÉS', 'CAFÉ');
    open();
    press(...steps);
    const records = () => [...realm().all('Ecran'), ...realm().all('BoutonEcran')];
    // Stands for a sync that writes while the dialog is open. The dialog was filled with the old
    // colour, so saving all its fields would bring that back.
    act(() =>
      realm().write(() => {
        for (const record of records()) record.couleur = '#111111';
      }),
    );
    type(label, 'NEW');
    await act(async () => press(save));
    // Three records: the screen, the folder and the article button. Whichever was renamed, none
    // may lose the new colour.
    expect(records().map(({ couleur }) => couleur)).toEqual(['#111111', '#111111', '#111111']);
    expect(JSON.stringify(records())).toContain('"NEW"');
  },
);

test('selected buttons stay so on another screen, are recoloured, and deleted with what they hold', () => {
  addArticle('CAFÉ', 4);
  addEcran('Bar', 'CHAUD', 'CAFÉ');
  addEcran('Vins', 'ROUGES');
  // The id of CHAUD is needed to put a folder inside it, as addEcran fills only the top level.
  const parentId = realm().all('BoutonEcran').where({ libelleBouton: 'CHAUD' }).first()!.id;
  BoutonEcranService.createSubScreen({
    ecranId: 'Bar',
    parentId,
    libelle: 'INFUSIONS',
    couleur: '#34C759',
  });
  open();
  press('Modifier');
  const drawn = drawnComponents(() => fireEvent.click(screen.getByRole('button', { name: 'CHAUD' })));
  // Two tiles are on the level, but only the one whose selection changed may be drawn again.
  expect(drawn.filter((name) => name === 'BoutonTile')).toHaveLength(1);
  fireEvent.click(screen.getByText('Vins'));
  // Selecting all on Vins replaces the selection, so CHAUD on the other screen is dropped too and
  // has to be selected again below.
  press('Tout');
  press('Aucun');
  expect(screen.getByText('Aucun bouton sélectionné')).toBeTruthy();
  fireEvent.click(screen.getByText('Bar'));
  press('CHAUD');
  fireEvent.click(screen.getByText('Vins'));
  press('ROUGES');
  press('Choisir une couleur');
  fireEvent.click(screen.getByRole('radio', { name: /#FF3B30/ }));
  press('Confirmer');
  const colours = () =>
    Object.fromEntries(Array.from(realm().all('BoutonEcran'), (b) => [b.libelleBouton, b.couleur]));
  // INFUSIONS keeps its colour although it lies in CHAUD: a colour isn't passed on to what a
  // folder holds.
  expect(colours()).toEqual({ CHAUD: '#FF3B30', CAFÉ: '#34C759', ROUGES: '#FF3B30', INFUSIONS: '#34C759' });
  press('Supprimer');
  // CHAUD and ROUGES are selected, and INFUSIONS inside CHAUD makes the third.
  expect(screen.getByText(/supprimer 3 bouton/)).toBeTruthy();
  press('Supprimer');
  expect(Object.keys(colours())).toEqual(['CAFÉ']);
  expect(screen.getByText('Aucun bouton sélectionné')).toBeTruthy();
});

test.each([
  ['the name of a button', 'Erreur lors de la sauvegarde', ['CAFÉ4.00 CHF', 'Sauvegarder']],
  ['a deletion', 'Impossible de supprimer le bouton', ['CAFÉ4.00 CHF', 'Supprimer', 'Supprimer']],
  ['an order', 'Erreur lors de la sauvegarde', ['Réorganiser', 'Par nom']],
  ['a folder', 'Erreur lors de la sauvegarde', ['THÉS', 'Modifier le sous-écran', 'Sauvegarder']],
])('%s that could not be stored is told, and its dialog stays', async (_, message, steps) => {
  // The failure is logged as well as shown, so the console output has to be announced beforehand.
  expectConsole('disk I/O error');
  addArticle('CAFÉ', 4);
  addEcran('Bar', 'THÉS', 'CAFÉ');
  open();
  const before = JSON.stringify(places());
  // All steps but the last only lead to the dialog; the last one stores, and its write is refused.
  press(...steps.slice(0, -1));
  // Changes the text where the dialog has a field; in the cases without one the loop does nothing.
  for (const name of screen.queryAllByRole('textbox')) fireEvent.change(name, { target: { value: 'NEW' } });
  refuseNextWrite();
  press(steps.at(-1)!);
  expect(await screen.findByText(message)).toBeTruthy();
  press('OK');
  expect(JSON.stringify(places())).toBe(before);
  // OK closed only the message. The dialog beneath it is still open, so the step can be tried
  // again.
  expect(screen.getByRole('dialog')).toBeTruthy();
});

test('a button leads to its article, which is renamed on all its buttons or deleted with them', async () => {
  addArticle('CAFÉ', 4);
  realm().write(() => {
    realm().find('Article', 'CAFÉ')!.famille = realm().create('Famille', { id: 'f', libelle: 'Boissons' });
  });
  addEcran('Bar', 'CAFÉ');
  addEcran('Midi', 'CAFÉ');
  open();
  press('CAFÉ4.00 CHF', 'Modifier la fiche article');
  type("Libellé (nom de l'article) *", 'Ristretto');
  await act(async () => press('Modifier'));
  // One change to the article reaches its buttons on both screens, with the name in capitals.
  expect(Array.from(realm().all('BoutonEcran'), (b) => b.libelleBouton)).toEqual(['RISTRETTO', 'RISTRETTO']);
  press('RISTRETTO4.00 CHF', 'Modifier la fiche article', 'Supprimer');
  await act(async () => press('Supprimer'));
  expect(await screen.findByText('Article supprimé')).toBeTruthy();
  expect([realm().all('Article').count(), realm().all('BoutonEcran').count()]).toEqual([0, 0]);
});

test('who may arrange the buttons and change no article gets no further than the button', () => {
  addArticle('CAFÉ', 4);
  addEcran('Bar', 'CAFÉ');
  // Grants every right except changeArticle. The parameter act hides the testing helper of that
  // name inside the arrow function.
  render(
    <ChangeRightContext value={(act) => act !== 'changeArticle'}>
      <EcransSettings />
    </ChangeRightContext>,
    { wrapper: AroundScreen },
  );
  // The first press opens the button's dialog, which is allowed; the second is where the right is
  // missing.
  press('CAFÉ4.00 CHF', 'Modifier la fiche article');
  expect(screen.getByText(/^Vous n'avez pas les permissions/)).toBeTruthy();
  expect(screen.queryByLabelText("Libellé (nom de l'article) *")).toBeNull();
});

test('a narrow window leads from the screens to the buttons of one, and keeps it while it is wide', () => {
  addEcran('Bar', 'CHAUD');
  addEcran('Vins', 'ROUGES');
  open();
  // 767 is the widest narrow window, 768 the first wide one.
  resizeWindow(767, 1000);
  expect(screen.queryByRole('button', { name: 'Sous-écran' })).toBeNull();
  fireEvent.click(screen.getByText('Vins'));
  press('ROUGES');
  resizeWindow(768, 1000);
  // The wide editor has kept its own screen, Bar, and didn't follow the choice made while narrow.
  expect(heading()).toBe('Bar');
  resizeWindow(767, 1000);
  // The narrow one comes back to Vins, but at its top: the folder ROUGES isn't kept.
  expect(heading()).toBe('Vins');
  press('Retour');
  expect(heading()).toBe('Écrans');
});

test.each([1280, 390])('while the back office manages the catalogue, %i wide, nothing opens', (width) => {
  addArticle('CAFÉ', 4);
  addEcran('Bar', 'CHAUD', 'CAFÉ');
  resizeWindow(width, 800);
  // Locked before the first drawing, unlike in the next test, where the lock comes while a dialog
  // is open.
  ConfigAuthorityService.setCatalogLocked(true);
  open();
  expect(screen.getByText('Géré par le back-office')).toBeTruthy();
  press(width === 390 ? 'Ajouter' : 'Ajouter un écran', 'Modifier : Bar', 'Supprimer : Bar');
  if (width === 390) fireEvent.click(screen.getByText('Bar'));
  press('Sous-écran', 'Article', 'Modifier', 'CAFÉ4.00 CHF', 'CHAUD', 'Modifier le sous-écran');
  // Folders can still be entered under the lock. It also shows that edit mode never began, as
  // CHAUD would then have been selected instead of opened.
  expect(heading()).toBe('CHAUD');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getAllByText(/^Action désactivée/).length).toBeGreaterThan(0);
});

test.each([
  ['An order', ['Réorganiser', 'Par nom']],
  ['A colour', ['Modifier', 'Tout', 'Choisir une couleur', 'Confirmer']],
  ['The deletion of buttons', ['Modifier', 'Tout', 'Supprimer', 'Supprimer']],
  ['The deletion of a screen', ['Supprimer : Bar', 'Supprimer']],
  ['A new button', ['Article', 'Tout sélectionner', 'Ajouter 1 article']],
])('%s changes nothing when the back office takes over before it is confirmed', (_, steps) => {
  for (const id of ['CAFÉ', 'THÉ']) addArticle(id, 4);
  addEcran('Bar', 'ZOO', 'CAFÉ');
  open();
  // Copies the values into plain arrays, so before doesn't change along with the records.
  const stored = () =>
    Array.from(realm().all('BoutonEcran'), ({ libelleBouton, ordre, couleur }) => [
      libelleBouton,
      ordre,
      couleur,
    ]);
  const before = stored();
  press(...steps.slice(0, -1));
  // The dialog is already open when the lock comes, so only a check at the moment of confirming
  // can stop the write.
  act(() => ConfigAuthorityService.setCatalogLocked(true));
  press(steps.at(-1)!);
  expect(screen.getByText(/^Action désactivée/)).toBeTruthy();
  expect(stored()).toEqual(before);
});
