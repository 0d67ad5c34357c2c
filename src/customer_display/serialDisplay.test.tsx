// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startSerialDevice } from '../../device/testing/startSerialDevice';
import { cartEvents } from '../cart/cartEvents';
import { ticketActions } from '../cart/ticketActions';
import { RealmService } from '../data/RealmService';
import { onceRead, showSuccess, successCard } from '../payment/dialog/successCard';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { loseNextAnswer } from '../testing/loseNextAnswer';
import { AfficheurDisplayService } from './AfficheurDisplayService';
import { AfficheurService } from './AfficheurService';
import { AfficheurVFDService } from './AfficheurVFDService';
import { CustomerScreenBridge } from './CustomerScreenBridge';
import { followCart } from './followCart';
import { AfficheurSettings } from './settings/AfficheurSettings';

let register: TestRegister;
/**
 * The far end of the serial line: it collects the bytes that the display would receive.
 */
let line: Awaited<ReturnType<typeof startSerialDevice>>;
let ports: string[];
beforeEach(async () => {
  line = await startSerialDevice();
  // Looked up again at each call of serialFileOf, so a test unplugs the display by assigning
  // another list.
  ports = ['/dev/ttyUSB0'];
  register = await freshRegister({
    peripherals: { serialFileOf: (name) => (ports.includes(name) ? line.path : undefined) },
  });
});
// The page is unmounted first, while the line and the register that it uses are still there.
afterEach(async () => {
  cleanup();
  line.stop();
  await register.close();
});

/**
 * A frame is two lines of 20 characters, so 40 bytes. Waits for that many frames, counted from the
 * start of the test and not from the last call, and cuts them into lines: three frames give six.
 * Latin1 turns each byte into one character, so the cut falls where the display breaks its line.
 */
const shown = async (frames: number) =>
  Buffer.from(await line.received(40 * frames), 'hex')
    .toString('latin1')
    .match(/.{20}/g);

test('a display shows each article, the total and the welcome in its 20 plain characters', async () => {
  expectConsole("Erreur lors de l'envoi du message de test");
  const { createAfficheur } = AfficheurService;
  // Without a display nothing is sent, so this call adds no frame to the five counted below.
  expect(await AfficheurDisplayService.displayTotal(5, 1)).toBe(false);
  createAfficheur({
    isActif: true,
    port: '/dev/ttyUSB0',
    messageBienvenue: 'À  bientôt\t!',
    messageAttente: '',
  });
  // Who no longer follows the cart shows nothing of it.
  followCart(onceRead)();
  cartEvents.emit('cleared');
  // The five calls start without waiting for each other, yet their frames must arrive whole and in
  // the order of the calls.
  const shows = [
    AfficheurDisplayService.displayArticle({ libelle: 'Tartare de bœuf (80 g)', prix: 4.5 }, 3),
    AfficheurDisplayService.displayArticle({ nom: 'Menu', prix: 12.5 }, 4 / 3),
    AfficheurDisplayService.displayArticle({ nom: 'Żurek’s', prix: 0 }),
    AfficheurDisplayService.displayTotal(13.5, 3),
    AfficheurDisplayService.displayWelcome(),
  ];
  expect(await Promise.all(shows)).toEqual([true, true, true, true, true]);
  // Accents go and 'œ' becomes 'OE', after which the name is cut at 20 characters. For the menu,
  // 12.5 times 4/3 is 16.67, shown as 16.65, a multiple of 0.05, and the quantity is cut to 1.33.
  // A price of 0 reads as unknown. In the welcome the double space shrinks to one, the tab
  // disappears, and the empty second line gives the default text.
  expect(await shown(5)).toEqual([
    'TARTARE DE BOEUF (80',
    '3x 4.50 = 13.50 CHF ',
    'MENU                ',
    '1.33x = 16.65 CHF   ',
    "ZUREK'S             ",
    'PRIX INCONNU        ',
    'TOTAL: 13.50 CHF    ',
    '3 article(s)        ',
    'A bientot!          ',
    'En attente...       ',
  ]);
  // The stored display is active; only this copy is not. The refusal must therefore come from the
  // configuration handed in.
  await expect(
    AfficheurVFDService.sendTestMessage({ ...AfficheurService.getAfficheurClient()!, isActif: false }),
  ).rejects.toThrow('Afficheur non configuré ou inactif');
});

test('who has paid reads the total before the welcome', async () => {
  AfficheurService.createAfficheur({ isActif: true, port: '/dev/ttyUSB0' });
  // With onceRead, what follows a payment waits until the success card is closed.
  const end = followCart(onceRead);
  await ticketActions.addItem({ id: 'coca', libelle: 'Coca', prix: 4 });
  await ticketActions.addItem({ id: 'frites', libelle: 'Frites', prix: 7 });
  // The cart is emptied before the card shows, as the total must still reach the display: 4 and 7
  // make 11, for two articles.
  ticketActions.clearCart();
  showSuccess(11);
  const lines = ['COCA', '4.00 CHF', 'FRITES', '7.00 CHF', 'TOTAL: 11.00 CHF', '2 article(s)'];
  expect((await shown(3))?.map((line) => line.trim())).toEqual(lines);
  // Closing the card lets the welcome go out as the fourth frame.
  successCard.set(null);
  // Sent after it.
  await AfficheurDisplayService.displayTotal(0, 0);
  // Waiting for the fifth frame, the total of 0, makes sure that the fourth has arrived. Entries 6
  // and 7 are the two lines of that fourth frame.
  expect((await shown(5))?.slice(6, 8)).toEqual(['Bienvenue !         ', 'En attente...       ']);
  end();
});

test('one display is active at a time, also when the next one can’t be stored', () => {
  const first = AfficheurService.createAfficheur({ isActif: true });
  expectConsole("Erreur lors de la création de l'afficheur", "Erreur lors de la mise à jour de l'afficheur");
  // The cast gets a text past the type checker, so that the failure comes from storing it. The
  // first display must stay active although a new active one was asked for.
  expect(() =>
    AfficheurService.createAfficheur({ isActif: true, baudRate: 'fast' as unknown as number }),
  ).toThrow();
  expect(AfficheurService.getAfficheurClient()?.id).toBe(first.id);
  const next = AfficheurService.createAfficheur({ isActif: true, modele: 'LCD', port: '' });
  // The first object is read again without being fetched: it follows the stored state. An empty
  // port becomes 'COM1'.
  expect([first.isActif, next.isActif, next.port]).toEqual([false, true, 'COM1']);
  AfficheurService.updateAfficheur(next.id, { isActif: false, messageAttente: '' });
  // An inactive display is no longer given to those who show something, but its configuration can
  // still be read.
  expect(AfficheurService.getAfficheurClient()).toBeNull();
  expect(AfficheurService.getAfficheurConfig()).toMatchObject({ id: next.id, messageAttente: '' });
  expect(() => AfficheurService.updateAfficheur('gone', {})).toThrow('Afficheur non trouvé');
});

test('the port that is tested is the one that sales use, and stays while the display is unplugged', async () => {
  const open = () => render(<AfficheurSettings />, { wrapper: AroundScreen });
  const stored = () => AfficheurService.getAfficheurConfig();
  const test = () => fireEvent.click(screen.getByRole('button', { name: "Tester l'affichage" }));
  open();
  // Choosing the type is enough: the port that is found gets stored along with it, without a
  // separate step to save.
  fireEvent.click(screen.getByRole('combobox', { name: "Type d'afficheur" }));
  fireEvent.click(await screen.findByRole('option', { name: 'VFD (port COM)' }));
  await screen.findByText('/dev/ttyUSB0');
  expect(stored()).toMatchObject({ isActif: true, port: '/dev/ttyUSB0' });
  test();
  await screen.findByText('Test réussi !');
  expect(await shown(1)).toEqual(['Bienvenue !         ', 'En attente...       ']);

  cleanup();
  // The display's port is gone and another one is present. The page must neither switch to it nor
  // forget the stored one.
  ports = ['/dev/ttyS0'];
  open();
  await screen.findByText('/dev/ttyUSB0');
  fireEvent.change(screen.getByLabelText('Ligne 1'), { target: { value: 'Grüezi' } });
  // The test goes to the stored port, which no longer leads to a file, so it fails instead of
  // writing to the other port.
  test();
  await screen.findByText("Impossible d'envoyer le message de test");
  // Closing the page stores what was typed a moment ago.
  act(cleanup);
  expect(stored()).toMatchObject({ port: '/dev/ttyUSB0', messageBienvenue: 'Grüezi' });
  vi.restoreAllMocks();
});

// Each row gives the answer about a second screen, the text shown before a type is chosen, and the
// text shown once LCD is.
test.each([
  [true, ["Aucun port n'est ouvert.", /^Deuxième écran détecté/]],
  [false, [/^Aucun affichage client/, 'Aucun écran secondaire détecté']],
])('the page tells whether a second screen is there: %s', async (isThere, [none, lcd]) => {
  // Replaced before the page is rendered, so that it gets this answer from the start.
  vi.spyOn(CustomerScreenBridge, 'isAvailable').mockResolvedValue(isThere);
  render(<AfficheurSettings />, { wrapper: AroundScreen });
  await screen.findByText(none!);
  fireEvent.click(screen.getByRole('combobox', { name: "Type d'afficheur" }));
  fireEvent.click(await screen.findByRole('option', { name: 'LCD (écran secondaire)' }));
  await screen.findByText(lcd!);
  vi.restoreAllMocks();
});

test('what can’t be stored is told, and the page shows what is', async () => {
  AfficheurService.createAfficheur({ isActif: true, modele: 'LCD', messageBienvenue: 'Salut' });
  render(<AfficheurSettings />, { wrapper: AroundScreen });
  expectConsole("Erreur lors de la mise à jour de l'afficheur", 'Afficheur non enregistré');
  // Makes each access to the store fail from here on, after the display and the page have been set
  // up with 'Salut'.
  const write = vi.spyOn(RealmService, 'getRealm').mockImplementation(() => {
    throw new Error('disk I/O error');
  });
  fireEvent.change(screen.getByLabelText('Ligne 1'), { target: { value: 'Hello' } });
  // The typed text isn't stored at once, hence the longer wait for the message.
  await screen.findByText('Impossible de sauvegarder la configuration', {}, { timeout: 5000 });
  const line1 = () => screen.getByLabelText<HTMLInputElement>('Ligne 1').value;
  // The field drops 'Hello' and goes back to what is stored.
  expect(line1()).toBe('Salut');
  // The store must work again before the second half, where the write succeeds and only its answer
  // is lost.
  write.mockRestore();

  // Nor is anything called refused whose answer was lost.
  loseNextAnswer({ stored: true });
  fireEvent.change(screen.getByLabelText('Ligne 1'), { target: { value: 'Hello' } });
  // Once the answer is lost, the store takes no more writes, as it can't tell what was kept.
  await expect.poll(() => RealmService.takesWrites(), { timeout: 5000 }).toBe(false);
  // Opening the store again settles it: the write had been kept, so the page and the service must
  // both give 'Hello'.
  await act(async () => void (await RealmService.init()));
  expect(line1()).toBe('Hello');
  expect(AfficheurService.getAfficheurClient()).toMatchObject({ modele: 'LCD', messageBienvenue: 'Hello' });
});
