// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { RealmService } from '../../data/RealmService';
import { onTellOthers } from '../../data/tellOthers';
import { AroundScreen } from '../../testing/AroundScreen';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { PrintRelayService } from '../PrintRelayService';
import { PrintService } from '../PrintService';
import { ImpressionSettings } from './ImpressionSettings';

/**
 * Each test gets a register of its own, closed when it ends.
 */
let register: TestRegister;
/**
 * Stands in for the connection test, so the made-up addresses below are never dialled; every
 * printer answers unless a test says otherwise.
 */
const reach = vi.spyOn(PrintService, 'testConnectivite');
beforeEach(async () => {
  register = await freshRegister();
  reach.mockReset().mockResolvedValue(true);
});
afterEach(async () => {
  // The screens go first, so that none is still mounted when the register closes.
  cleanup();
  await register.close();
});

/**
 * Takes the last of several buttons with the same name, and lets the work that the click starts
 * settle.
 */
const press = (name: string | RegExp) =>
  act(async () => void fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!));
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
async function choose(field: string, option: string | RegExp) {
  fireEvent.click(screen.getByRole('combobox', { name: field }));
  fireEvent.click(await screen.findByRole('option', { name: option }));
}
const open = () => act(async () => void render(<ImpressionSettings />, { wrapper: AroundScreen }));
/**
 * Read from the store and not from the screen, to show what was really saved.
 */
const printers = () =>
  RealmService.getReadable()
    .all('Imprimante')
    .toArray()
    .map(({ id, libelle, adresse }) => ({ id, libelle, adresse }));

/**
 * Doesn't check that the save went through: a refused printer leaves the dialog open with its
 * message.
 */
async function add(libelle: string, adresse: string): Promise<void> {
  await press('Ajouter');
  type('Libellé *', libelle);
  type('Adresse IP *', adresse);
  await press('Sauvegarder');
}

test('a printer can be added where another one used to be, but not beside one that is there', async () => {
  const told: string[] = [];
  const end = onTellOthers(({ type: kind }) => told.push(kind));
  await open();
  // The comma is typed on purpose: the id expected below has a dot in its place.
  await add('Cuisine', '192,168.1.50');
  await press("Modifier l'imprimante : Cuisine");
  type('Adresse IP *', '192.168.1.51');
  await press('Sauvegarder');
  // Cuisine has left this address but keeps the id made from it, so Bar is given a generated one.
  await add('Bar', '192.168.1.50');
  // Now Bar is on that connection, so this one is refused.
  await add('Terrasse', '192.168.1.50');
  expect(screen.getByText("L'imprimante « Bar » utilise déjà cette connexion.")).toBeTruthy();
  expect(screen.getByRole('dialog')).toBeTruthy();
  expect(printers()).toEqual([
    { id: 'printer-ip-192.168.1.50-9100', libelle: 'Cuisine', adresse: '192.168.1.51' },
    { id: expect.stringMatching(/^[\da-f-]{36}$/), libelle: 'Bar', adresse: '192.168.1.50' },
  ]);
  // The refused printer is not announced.
  expect(told).toEqual(['IMPRIMANTE_CREATED', 'IMPRIMANTE_UPDATED', 'IMPRIMANTE_CREATED']);
  end();
});

test('a test page that fails says what to check, and the printer shows as off until one comes out', async () => {
  const paper = await startNetworkPrinter();
  addPrinter('Caisse', paper);
  // Only the first page fails; the next call goes through to the real method and reaches the fake
  // printer.
  const send = vi.spyOn(PrintService, 'testImprimante').mockResolvedValueOnce(false);
  await open();
  await screen.findByLabelText('Connectée');
  // From here on the connection test says no, so the last "Connectée" can only come from the page
  // that was printed.
  reach.mockResolvedValue(false);
  await press('Imprimer un ticket de test : Caisse');
  expect(await screen.findByText(/vérifiez l'adresse et le port/)).toBeTruthy();
  expect(screen.getByLabelText('Hors ligne')).toBeTruthy();

  await press('Imprimer un ticket de test : Caisse');
  await screen.findByText('Ticket de test imprimé avec succès pour Caisse');
  expect(screen.queryByText(/vérifiez l'adresse/)).toBeNull();
  expect(screen.getByLabelText('Connectée')).toBeTruthy();
  // The failed attempt never got as far as the paper.
  expect(paper.jobs).toHaveLength(1);
  send.mockRestore();
  await paper.stop();
});

test('a pasted address loses its port, and one that is incomplete is refused', async () => {
  await open();
  await add('Cuisine', '1');
  expect(screen.getByText(/^Adresse IP invalide/)).toBeTruthy();
  // Three numbers, one above 255, an empty one between two dots, and no number at all. The dialog
  // stays open throughout, so each is typed over the last.
  for (const adresse of ['192.168.1', '192.168.1.256', '192.168..1', '.']) {
    type('Adresse IP *', adresse);
    await press('Sauvegarder');
  }
  expect(printers()).toEqual([]);
  // The space, the scheme, the port and the path all go, and the bare address is left.
  type('Adresse IP *', ' http://192.168.1.50:9100/status2');
  await press('Sauvegarder');
  expect(printers()).toMatchObject([{ adresse: '192.168.1.50' }]);

  // Its name comes from the back office.
  act(() => void addPrinter('Bar', { host: 'bar.local', port: 9100 }));
  // Letters make it a name, which isn't held to the rule of four numbers; a change of label must
  // leave it as it is.
  await press("Modifier l'imprimante : Bar");
  type('Libellé *', 'Terrasse');
  await press('Sauvegarder');
  expect(printers()).toContainEqual(expect.objectContaining({ libelle: 'Terrasse', adresse: 'bar.local' }));
});

test('what comes late of a former address says nothing of the new one', async () => {
  let giveUp = (_isReached: boolean) => {};
  // The first test hangs until giveUp is called; the later ones answer true at once.
  reach.mockReturnValueOnce(new Promise((resolve) => (giveUp = resolve)));
  addPrinter('Bar', { host: '10.0.0.1', port: 9100 });
  await open();
  await press("Modifier l'imprimante : Bar");
  type('Adresse IP *', '10.0.0.2');
  await press('Sauvegarder');
  await screen.findByLabelText('Connectée');
  // The old address fails only now. The save has changed dateModification, so testReach drops this
  // answer.
  await act(async () => giveUp(false));
  expect(screen.getByLabelText('Connectée')).toBeTruthy();
});

test('the printer inside a terminal needs no address, and gets one when it isn’t inside any more', async () => {
  const code = await PrintRelayService.getMyDeviceId();
  await open();
  await press('Ajouter');
  await choose('Modèle', 'SMARTPOS (intégrée)');
  expect(screen.queryByLabelText('Adresse IP *')).toBeNull();
  await press('Sauvegarder');
  // The id is made from the register's code and the model, as there is no address to make it from.
  const inside = `printer-internal-${code.toLowerCase()}-smartpos`;
  const stored = () => RealmService.getReadable().find('Imprimante', inside)!;
  // The label was never typed: it is filled in from the model and the code.
  expect(stored()).toMatchObject({
    libelle: `Interne SMARTPOS (${code})`,
    largeurCaracteres: 32,
    typeConnexion: 'SMARTPOS',
    adresse: 'service_integre',
    port: 0,
    ownerDeviceId: code,
  });

  await press(/^Modifier l'imprimante/);
  // Leaving the built-in model empties the address and sets the connection to IP, so saving asks
  // for an address.
  await choose('Modèle', 'ESC/POS (générique)');
  await press('Sauvegarder');
  expect(screen.getByText("L'adresse est obligatoire")).toBeTruthy();
  type('Adresse IP *', '10.0.0.7');
  await press('Sauvegarder');
  // Found under its old id, which an update keeps. A network printer belongs to no single
  // register, so the owner is cleared.
  expect(stored()).toMatchObject({
    typeConnexion: 'IP',
    adresse: '10.0.0.7',
    port: 9100,
    ownerDeviceId: null,
  });
});

test('what was typed for one kind of connection is no address of another kind', async () => {
  await open();
  await press('Ajouter');
  type('Libellé *', 'Bar');
  type('Adresse IP *', '192.168.1.50');
  // A serial port has to begin with /dev/ or with COM and a digit, so the address typed before
  // counts as none.
  await choose('Type de connexion', 'Port COM');
  await press('Sauvegarder');
  expect(screen.getByText("L'adresse est obligatoire")).toBeTruthy();
  expect(printers()).toEqual([]);
});

test('another register’s printer can only be looked at', async () => {
  // An owner other than this register's code makes the printer remote.
  addPrinter('Terrasse', { host: '10.0.0.9', port: 9100 }, { ownerDeviceId: 'THEIRS22' });
  await open();
  await waitFor(() => expect(screen.getByText('Distante')).toBeTruthy());
  // Neither a button to change it nor one to print on it, and below, no connection test either.
  expect(screen.queryAllByRole('button', { name: /Terrasse/ })).toEqual([]);
  expect(reach).not.toHaveBeenCalled();
});

test('a station prints on the first printer, and never metres of paper', async () => {
  addPrinter('Cuisine', { host: '10.0.0.1', port: 9100 });
  // Added second but first by label, which is the order that a station's choice of printers
  // follows.
  addPrinter('Bar', { host: '10.0.0.2', port: 9100 });
  await open();
  await act(async () => void fireEvent.click(screen.getByText('Centres de Production')));
  await press('Ajouter');
  type('Libellé *', 'Bar');
  const copies = screen.getByLabelText<HTMLInputElement>('Nombre de tickets');
  // While somebody types, the field shows just what was typed, even nothing or too much; leaving
  // it brings 1111 down to 99.
  for (const [typed, shown] of [
    ['', ''],
    ['2', '2'],
    ['1111', '1111'],
  ] as const) {
    fireEvent.change(copies, { target: { value: typed } });
    expect(copies.value).toBe(shown);
  }
  fireEvent.blur(copies);
  expect(copies.value).toBe('99');
  // A field left empty is saved as 0.
  type('Espacement entête (lignes)', '');
  await press('Sauvegarder');
  const station = () => RealmService.getReadable().all('CentreProduction').first()!;
  expect(station()).toMatchObject({
    imprimanteId: 'Bar',
    nombreTickets: 99,
    espacementEntete: 0,
    actif: true,
  });

  // What was deleted meanwhile is not called saved.
  expectConsole(/The prep station .* is gone/);
  await press('Modifier le centre : Bar');
  // Deleted behind the open dialog, so the save finds no row and has to say so.
  act(() => {
    const realm = RealmService.getRealm();
    realm.write(() => realm.delete(station()));
  });
  await press('Sauvegarder');
  expect(screen.getByText('Erreur lors de la sauvegarde')).toBeTruthy();
});
