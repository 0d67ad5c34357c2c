// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { DeviseService } from '../../data/money/DeviseService';
import { RealmService } from '../../data/RealmService';
import { TicketProvider } from '../../sale/cart/TicketProvider';
import { ticketActions } from '../../sale/cart/ticketActions';
import { ticketStore } from '../../sale/cart/ticketStore';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { addPrinter } from '../../testing/addPrinter';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { saveOrder } from '../../testing/saveOrder';
import { writeSettings } from '../../testing/writeSettings';
import { Button } from '../../ui/Button';
import { paiementActions, paiementStore } from '../collected/paiementStore';
import { ModePaiementService } from '../ModePaiementService';
import { PaiementProvider } from '../PaiementProvider';
import { SeparationNoteService } from '../SeparationNoteService';
import { TicketLoadingService } from '../TicketLoadingService';
import { TicketService } from '../TicketService';
import { EncaissementModal } from './EncaissementModal';

let register: TestRegister;
let printer: Awaited<ReturnType<typeof startNetworkPrinter>>;
const DRAWER_PULSE = '1b70';

beforeEach(async () => {
  printer = await startNetworkPrinter();
  register = await freshRegister();
  TicketService._lastTicketDateCache = null;
  writeSettings({ auto_print_ticket: 'false', pays: 'CH', devise_defaut: 'CHF' });
  DeviseService.createDevise({ code: 'EUR', libelle: 'Euro', symbole: '€', tauxChange: 0.9365 });
  ModePaiementService.createModePaiement({ libelle: 'Espèces', type: 'especes', ordre: 1 });
  ModePaiementService.createModePaiement({ libelle: 'TWINT', type: 'autre', ordre: 2 });
  ModePaiementService.createModePaiement({
    libelle: 'Espèces EUR',
    type: 'especes_devise',
    devise: 'EUR',
    ordre: 3,
  });
  ModePaiementService.initializeTipModes();
  addPrinter('caisse', printer, { isImprimanteCaisse: true });
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  paiementActions.resetPaiements();
  resizeWindow(1280, 800);
});
afterEach(async () => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
  await printer.stop();
});

/** What the ticket panel does around the dialog. */
function Caisse(props: Partial<React.ComponentProps<typeof EncaissementModal>>) {
  const [isPaying, setIsPaying] = useState(false);
  return (
    <>
      <Button
        title="Encaissement"
        onPress={() => {
          paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
          setIsPaying(true);
        }}
      />
      <EncaissementModal
        visible={isPaying}
        onClose={() => setIsPaying(false)}
        onValidate={() => {
          void ticketActions.clearCart();
          paiementActions.resetPaiements();
          setIsPaying(false);
        }}
        {...props}
      />
    </>
  );
}

function openFor(total: number, props: Parameters<typeof Caisse>[0] = {}): void {
  ticketActions.addItem({ id: 'menu', nom: 'Menu du jour', prix: total });
  render(
    <TicketProvider>
      <PaiementProvider>
        <Caisse {...props} />
      </PaiementProvider>
    </TicketProvider>,
    { wrapper: AroundScreen },
  );
  tap('Encaissement');
}

const tap = (name: string) => fireEvent.click(findButton(name));
const sales = () =>
  RealmService.getReadable()
    .all('Ticket')
    .toArray()
    .map(({ paiements }) => paiements.map(({ montant, typePaiement }) => [montant, typePaiement]));

test('the change of a cash payment: one sale, one drawer, whatever is tapped twice', async () => {
  openFor(41.9);
  for (const chip of ['42', '45', '50', '100', '200']) findButton(chip);
  tap('50');
  const pay = findButton('Payer');
  act(() => {
    pay.click();
    pay.click();
  });
  await screen.findByText('Paiement finalisé !');
  expect(sales()).toEqual([
    [
      [50, 'normal'],
      [-8.1, 'retour'],
    ],
  ]);
  const [job] = await printer.ended(1);
  expect(job?.split(DRAWER_PULSE)).toHaveLength(2);
  screen.getByText('Total payé');
  screen.getAllByText('CHF 8.10');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(ticketStore.getSnapshot().items).toEqual([]);
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
  expect(screen.queryByText('Paiement')).toBeNull();
  await waitFor(() => expect(printer.jobs).toHaveLength(1));
});

test('a part of a bill is a sale of its own, and what it holds leaves the order', async () => {
  ticketActions.addItem(addArticle('vin', 30), 1);
  const order = await saveOrder('5');
  TicketLoadingService.loadPendingTicketForTable('5');
  const [line] = SeparationNoteService.getRemainder(order).items;
  const [share] = SeparationNoteService.explodeLine(line!, 3);
  openFor(1, { separationContext: SeparationNoteService.preparePart(order, [share!]) });
  tap('Payer');
  await screen.findByText('Paiement finalisé !');
  expect(sales()).toEqual([[], [[10, 'normal']]]);
  expect(TicketService.getTicketById(order)).toMatchObject({ table: '5', totalTTC: 20 });
  expect(ticketStore.getSnapshot().total).toBe(20);
});
