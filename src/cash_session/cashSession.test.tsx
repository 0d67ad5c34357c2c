// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { paiementActions } from '../cart/paiements/paiementStore';
import { DeviseService } from '../data/money/DeviseService';
import { RealmService } from '../data/RealmService';
import { PrintToasts } from '../printing/PrintToasts';
import { AroundScreen } from '../testing/AroundScreen';
import { addMode } from '../testing/addMode';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { loseNextAnswer } from '../testing/loseNextAnswer';
import { readPrint } from '../testing/readPrint';
import { resizeWindow } from '../testing/resizeWindow';
import { sellVente } from '../testing/sellVente';
import { writeSettings } from '../testing/writeSettings';
import { readTicket } from '../tickets/readTicket';
import type { PaiementData } from '../tickets/TicketData';
import { Button } from '../ui/Button';
import { CashSessionDialog } from './CashSessionDialog';
import { CashSessionService } from './CashSessionService';
import { GestionSessionModal } from './GestionSessionModal';
import { OuvertureSessionScreen } from './OuvertureSessionScreen';
import { useSessionOuverte } from './useSessionOuverte';

let register: TestRegister;
let printer: Awaited<ReturnType<typeof startNetworkPrinter>>;

// The printer and an empty register have to exist before anything is set up in them. Only CHF has
// its drawer controlled, so the opening screen asks for francs alone; euros can still come in
// through the foreign cash mode.
beforeEach(async () => {
  printer = await startNetworkPrinter();
  register = await freshRegister();
  writeSettings({ pays: 'CH', devise_defaut: 'CHF' });
  DeviseService.createDevise({ code: 'CHF', libelle: 'Franc', symbole: 'CHF', controleFondCaisse: true });
  DeviseService.createDevise({ code: 'EUR', libelle: 'Euro', symbole: '€', tauxChange: 0.9365 });
  addMode('cash', 'especes');
  addMode('foreign', 'especes_devise');
  addPrinter('caisse', printer, { isImprimanteCaisse: true });
  resizeWindow(1280, 800);
});
// The screens are unmounted first, so that nothing on display still reads from the register while
// it closes.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  await register.close();
  await printer.stop();
});

/**
 * Taps the named buttons one after the other. Each name is looked up only when its turn comes, so
 * a later one may belong to a dialog that an earlier tap has opened.
 */
const tap = (...names: (string | number)[]) => {
  for (const name of names) fireEvent.click(findButton(String(name)));
};
/**
 * A string spreads into its characters, so "12.33" becomes five taps on the keypad.
 */
const type = (amount: string) => tap(...amount);
const isDisabled = (name: string) => findButton(name).getAttribute('aria-disabled') === 'true';
const { getSessionOuverte } = CashSessionService;
/**
 * Reads the store anew on each call, so a check sees the present state and not that of an earlier
 * line.
 */
const sessions = () => RealmService.getReadable().all('SessionCaisse').toArray();

/**
 * The void keeps the callback from returning anything, so act stays synchronous and the screens
 * have caught up with the sale when the next line runs.
 */
const sell = (...paiements: Omit<PaiementData, 'id' | 'recusCB'>[]) =>
  act(() => void sellVente({ paiements }));

/** The rail's tile, as on the sale screen. */
function Tile() {
  const [isShown, setIsShown] = useState(false);
  return (
    <>
      <Button title="Fond de caisse" onPress={() => setIsShown(true)} />
      <CashSessionDialog visible={isShown} onClose={() => setIsShown(false)} />
    </>
  );
}

/** Sells nothing without a session, as the main layout. */
function Layout({ onOuverte, onClose }: { onOuverte: () => void; onClose: () => void }) {
  // Opening or closing a session swaps the two screens at once. The one that started the change is
  // therefore unmounted while its own callback is still due.
  return useSessionOuverte() ? (
    <GestionSessionModal visible onClose={onClose} />
  ) : (
    <OuvertureSessionScreen onSessionOuverte={onOuverte} />
  );
}

// The count starts as 1 × 100 + 2 × 20 + 1 × 10 = 150: the 3 is deleted before the 2, and the
// seven coins of 0.05 are cleared again.
test('a day: the drawer is counted, money comes and goes, and the closing prints what is missing', async () => {
  render(<Tile />, { wrapper: AroundScreen });
  tap('Fond de caisse', 'Compter en détail');
  tap('100.00 CHF-', 1, '20.00 CHF-', 3, '⌫', 2, '10.00 CHF-', 1, '0.05 CHF-', 7, 'C');
  screen.getByText('150.00 CHF');
  tap('Valider le comptage');
  const open = findButton('Ouvrir la caisse');
  // Both clicks fall into one act, before the button can be drawn as disabled. Only one session
  // may come of them.
  act(() => {
    open.click();
    open.click();
  });
  expect(screen.queryByText('Gestion de la session')).toBeNull();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(sessions()).toHaveLength(1);
  // The cleared coin is missing from the stored count, rather than kept there as zero.
  expect(JSON.parse(getSessionOuverte()!.fonds[0]!.detailCoupures!)).toEqual({ 10: 1, 20: 2, 100: 1 });

  // Cash in francs goes up by 50 - 8.10, and then down by the 4.70 of change for the sale in
  // euros: 37.20 in all. The 30 euros count in their own currency.
  sell(
    { modePaiementId: 'cash', montant: 50 },
    { modePaiementId: 'cash', montant: -8.1, typePaiement: 'retour' },
  );
  sell(
    { modePaiementId: 'foreign', montant: 28.1, devise: 'EUR', montantDevise: 30 },
    { modePaiementId: 'cash', montant: -4.7, typePaiement: 'retour' },
  );

  // 12.33 can't be paid in coins of 0.05, so the movement is refused until the last digit makes it
  // 12.35.
  tap('Fond de caisse', 'Mouvement sortant', 'Dépense');
  type('12.33');
  screen.getByText('En CHF, un montant se compte par 0.05 CHF.');
  expect(isDisabled('Valider')).toBe(true);
  tap('⌫', 5);
  fireEvent.change(screen.getByLabelText('Motif'), { target: { value: ' Pain ' } });
  tap('Valider');
  await screen.findByText('Mouvement enregistré.');
  // The sign is reversed twice, with a switch to Dépense in between, and the correction still ends
  // up negative. So the first reversal doesn't outlive the switch. Together the movements then
  // make -12.35 - 0.05 = -12.40.
  tap('Mouvement sortant', 'Correction', 'Inverser le signe', 'Dépense', 'Correction', 'Inverser le signe');
  type('.05');
  tap('Valider');
  await screen.findByText('-12.40 CHF');
  await waitFor(() => expect(screen.queryByLabelText('Motif')).toBeNull());
  screen.getByText('-0.05 CHF');

  tap('Fermer la caisse');
  type('9');
  // That count is over; a tap beside this one, Escape, and what it is compared with are not the end of it.
  tap('Annuler', 'Fermer la caisse');
  // The 9 from the cancelled count must be gone, or this would read 9174.
  type('174');
  fireEvent.click(screen.getAllByTestId('backdrop').at(-1)!);
  tap('Valider le comptage', 'Annuler');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  // The display has no place for a third decimal.
  type('.758');
  // The drawer should hold 150 + 37.20 - 12.35 - 0.05 = 174.80, and 174.75 was counted. With that
  // gap of -0.05 the closing can't be confirmed until a comment is given.
  tap('Valider le comptage');
  screen.getByText('174.80 CHF');
  expect(isDisabled('Confirmer la fermeture')).toBe(true);
  fireEvent.change(screen.getByLabelText('Commentaire'), { target: { value: 'Une pièce' } });
  tap('Confirmer la fermeture');
  expect(screen.queryByRole('dialog')).toBeNull();

  // Printing goes on after the dialog has closed, so the jobs are searched again and again until
  // the summary is among them; throwing is what makes waitFor try once more.
  const paper = await vi.waitFor(() => {
    const job = printer.jobs.map(readPrint).find((print) => print.includes('RECAPITULATIF'));
    if (!job) throw new Error('Nothing is printed yet');
    return job;
  });
  const dated = /\d\d\/\d\d\/\d{4} \d\d:\d\d/g;
  // Dates are replaced because they differ in each run. The spaces around the reason are gone, and
  // the euros have neither a count nor a gap, since nobody was asked to count them.
  expect(paper.replaceAll(dated, 'DATE').split('\n')).toMatchInlineSnapshot(`
    [
      "<reset><<b><tall>            RECAPITULATIF DE SESSION<1></b>",
      "================================================",
      "<Ouverture : DATE",
      "<Fermeture : DATE",
      "<Caissier a l'ouverture : inconnu",
      "<Caissier a la fermeture : inconnu",
      "",
      "<<b>CHF</b>",
      "<  Fond initial : 150.00 CHF",
      "<  Ventes especes : 37.20 CHF",
      "<  Depense : 12.35 CHF (Pain)",
      "<  Correction : -0.05 CHF",
      "<  Theorique : 174.80 CHF",
      "<  Compte : 174.75 CHF",
      "<  Ecart : -0.05 CHF",
      "",
      "<<b>EUR</b>",
      "<  Fond initial : 0.00 EUR",
      "<  Ventes especes : 30.00 EUR",
      "<  Theorique : 30.00 EUR",
      "",
      "<Commentaire :",
      "<Une piece",
      "================================================",
      "",
      "",
      "",
      "",
      "<cut>",
    ]
  `);
  expect(sessions()).toMatchObject([{ statut: 'fermee', commentaireFermeture: 'Une pièce' }]);
});

// Each change loses its answer, and RealmService.init then settles what became of it. If it wasn't
// stored, the screen stays with an error and the caller hears nothing; if it was, the other screen
// is there and the caller hears of it exactly once.
test('what changes the session takes the screen away, and its caller hears of it all the same', async () => {
  expectConsole('Ouverture de la session de caisse impossible');
  const onOuverte = vi.fn();
  const onClose = vi.fn();
  render(<Layout onOuverte={onOuverte} onClose={onClose} />, { wrapper: AroundScreen });

  tap('Ouvrir le tiroir');
  await vi.waitFor(() => expect(printer.jobs).toHaveLength(1));

  // The answer gets lost on the way, and it isn't known for a while what has become of the change.
  loseNextAnswer({ stored: false });
  tap('Ouvrir la caisse');
  await act(() => RealmService.init());
  await screen.findByText("Impossible d'ouvrir la session de caisse.");
  expect([sessions().length, onOuverte.mock.calls.length]).toEqual([0, 0]);
  loseNextAnswer({ stored: true });
  tap('Ouvrir la caisse');
  screen.getByText('Ouverture en cours...');
  await act(() => RealmService.init());
  screen.getByText('Gestion de la session');
  await vi.waitFor(() => expect(onOuverte).toHaveBeenCalledOnce());

  tap('Fermer la caisse', 'Valider le comptage');
  // Money that comes after the count was compared is missing in it.
  sell({ modePaiementId: 'cash', montant: 20 });
  // The count was 0 and matched when it was compared, so no comment was asked for. The sale of 20
  // then raises the expected amount, and the gap is worked out on closing: 0 - 20 = -20.
  loseNextAnswer({ stored: true });
  tap('Confirmer la fermeture');
  // Escape must not take the dialog away while the closing is still undecided.
  fireEvent.keyDown(document.body, { key: 'Escape' });
  screen.getByText('Fermeture en cours...');
  await act(() => RealmService.init());
  findButton('Ouvrir la caisse');
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(sessions()).toMatchObject([{ statut: 'fermee', fonds: [{ theorique: 20, ecart: -20 }] }]);
  await vi.waitFor(() => expect(printer.jobs.map(readPrint).join()).toContain('Ecart : -20.00 CHF'));
});

test('cash that the open cart has taken or given back is stored before the drawer is counted', async () => {
  const advance = { modePaiementId: 'cash', montant: 20 };
  render(<Tile />, { wrapper: AroundScreen });
  paiementActions.addPaiement(advance);
  tap('Fond de caisse');
  screen.getByText(/ne comptent pas encore/);
  tap('OK');
  paiementActions.resetPaiements();
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 0 } } });
  // This order is stored together with its advance, so the session already counts that money. The
  // steps below load it into the cart to tell stored payments from unstored ones.
  const order = sellVente({ termine: 0, codecaisse: 0, paiements: [advance] });
  tap('Fond de caisse');
  // Taps the closing button and tells whether the count came up, or was held back by the message
  // about uncounted cash.
  const isClosing = () => {
    tap('Fermer la caisse');
    return screen.queryByText('Valider le comptage') !== null;
  };
  // An added payment that isn't stored blocks the count.
  paiementActions.addPaiement(advance);
  expect(isClosing()).toBe(false);
  screen.getByText(/ne comptent pas encore/);
  // Removing a stored payment blocks it as well: the cash has been given back, while the session
  // still counts it.
  paiementActions.loadPaiements(readTicket(order)!.paiements);
  paiementActions.removePaiement(0);
  expect(isClosing()).toBe(false);
  // Loaded without a change, the same payments are all stored, so nothing stands in the way.
  paiementActions.loadPaiements(readTicket(order)!.paiements);
  expect(isClosing()).toBe(true);
  paiementActions.resetPaiements();
});

test('a summary that the printer missed is told, with the way to print it again', async () => {
  expectConsole("Erreur lors de l'envoi");
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 0 } } });
  // Opening the session sends a job of its own. It has to arrive before the printer stops, so that
  // the summary is the one that fails.
  await vi.waitFor(() => expect(printer.jobs).toHaveLength(1));
  await printer.stop();
  render(
    <>
      <Tile />
      <PrintToasts />
    </>,
    { wrapper: AroundScreen },
  );
  tap('Fond de caisse', 'Fermer la caisse', 'Valider le comptage', 'Confirmer la fermeture');
  await screen.findByText(/récapitulatif de la session n'a pas été imprimé.*Rapports, Sessions de caisse/);
});

// A dialog that closes itself late could close the one that the user has just opened again. Half a
// second of real time gives such a delayed step the chance to show up, after opening and after
// closing.
test('who comes back right after the session was opened or closed is left alone', async () => {
  const wait = () => act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  render(<Tile />, { wrapper: AroundScreen });
  tap('Fond de caisse', 'Ouvrir la caisse');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  tap('Fond de caisse');
  screen.getByText('Gestion de la session');
  await wait();
  tap('Fermer la caisse', 'Valider le comptage', 'Confirmer la fermeture');
  // Lets pending promises finish, so that the closing is through before the tile is tapped again.
  await act(async () => {});
  tap('Fond de caisse');
  await wait();
  findButton('Ouvrir la caisse');
});

// Saving without a change must keep the -5. Turning the correction into an apport stores 5,
// because the direction then comes from the kind and the amount is positive.
test('a movement is changed, and taken back', async () => {
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } }, caissier: 'Anne' });
  await CashSessionService.enregistrerMouvement({ type: 'correction', codeDevise: 'CHF', montant: -5 });
  render(<Tile />, { wrapper: AroundScreen });
  tap('Fond de caisse');
  screen.getByText('Ouverte par Anne');
  tap('Modifier', 'Valider');
  await screen.findByText('Mouvement modifie');
  expect(getSessionOuverte()!.mouvements).toMatchObject([{ type: 'correction', montant: -5 }]);
  tap('Modifier', 'Apport', 'Valider');
  await waitFor(() =>
    expect(getSessionOuverte()!.mouvements).toMatchObject([{ type: 'apport', montant: 5 }]),
  );
  // The form has to be gone before the row's buttons are looked up again.
  await waitFor(() => expect(screen.queryByText('Type de mouvement')).toBeNull());
  tap('Supprimer', 'Annuler');
  expect(getSessionOuverte()!.mouvements).toHaveLength(1);
  // The first tap is on the row and the second confirms. The earlier round, ended with Annuler,
  // leaves the movement in place.
  tap('Supprimer', 'Supprimer');
  await screen.findByText('Mouvement supprime');
  screen.getByText('Aucun mouvement enregistré.');
});
