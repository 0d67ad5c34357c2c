// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type PlayedBackOffice, startBackOffice } from '../../fakes/back_office/startBackOffice';
import { inCatalogueQueue } from '../cloud/catalogueQueue';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { SorvakProgrammationSyncController } from '../cloud/sync/SorvakProgrammationSyncController';
import { ConfigAuthorityService } from '../data/ConfigAuthorityService';
import { saveRealmConfig } from '../data/saveRealmConfig';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { reachBackOffice } from '../testing/pairedRegister';
import { sellVente } from '../testing/sellVente';
import { writeSettings } from '../testing/writeSettings';
import { ChangeRightContext } from '../ui/ChangeRightContext';
import { CetAppareilSettings } from './CetAppareilSettings';
import { SystemeSettings } from './SystemeSettings';

// Declared for the whole file, whereas messages that belong to one test are declared inside it.
expectConsole(
  '[ProgrammationSync] Operators left out: no manager could log in any more',
  '[BoWipe] verification: Network request failed',
);

let register: TestRegister;
let office: PlayedBackOffice;
// Each test gets its own register and its own back office, so that pairing, settings and the list
// of heard requests start fresh. Both must exist before the one is pointed at the other.
beforeEach(async () => {
  register = await freshRegister();
  office = await startBackOffice();
  reachBackOffice(office);
});
afterEach(async () => {
  // The page is unmounted first, so that nothing on screen still reads from the register when it
  // closes.
  cleanup();
  vi.restoreAllMocks();
  // An empty job waits its turn in the queue, letting catalogue work that a test has started
  // finish before the register and the back office close.
  await inCatalogueQueue(() => {});
  // Reset by hand, so that a test that paired its register doesn't hand the lock on to the next
  // one.
  ConfigAuthorityService.setCatalogLocked(false);
  await register.close();
  await office.close();
});

const open = () => render(<SystemeSettings onResetData={async () => {}} />, { wrapper: AroundScreen });
const press = (name: string) => fireEvent.click(findButton(name));
/**
 * There is no button to press after the code: typing it in full is enough to send it.
 */
async function pair(code: string): Promise<void> {
  press('Associer (pairing)');
  type(code);
}
/**
 * Sets the whole value in one event, replacing what was in the field.
 */
const type = (code: string) =>
  fireEvent.change(screen.getByLabelText('Votre code (8 caractères)'), { target: { value: code } });
const tokenOf = () => office.pairings.tokenFor(office);

// Tries an unknown code first and then a valid one, which also shows that the dialog can be used
// again after an error.
test('a code pairs the register, which fetches its catalogue and leaves resets to the back office', async () => {
  expectConsole('[Systeme] association: Error: Code inconnu');
  open();
  await pair('ABCDEFGH');
  await screen.findByText('Code inconnu');
  press('OK');
  await waitFor(() => expect(screen.queryByText('Code inconnu')).toBeNull());
  // Only types, since the code's dialog is still open from the first attempt.
  type(office.pairings.codeFor(office));
  await screen.findByText(/^La caisse est associée/);
  expect(screen.getByText('Café du Port')).toBeTruthy();
  // Compared by its start, so that anything after the path doesn't matter.
  expect(office.heard.some(({ request }) => request.startsWith('GET catalog/pull'))).toBe(true);
  await screen.findByText('Géré depuis le back-office');
});

test('whoever has lost the right to the page under the code’s dialog can’t pair any more', async () => {
  // The context's function reads this variable when it is called, so the right can be withdrawn
  // without rendering anew, while the dialog stays open.
  let may = true;
  render(
    <AroundScreen>
      <ChangeRightContext value={() => may}>
        <SystemeSettings onResetData={async () => {}} />
      </ChangeRightContext>
    </AroundScreen>,
  );
  press('Associer (pairing)');
  may = false;
  type(office.pairings.codeFor(office));
  await screen.findByText(/^Vous n'avez pas les permissions nécessaires/);
  // The empty list proves that the right was checked before the code was sent, not merely before
  // the answer was used.
  expect([await SorvakCloudService.isPaired(), office.heard]).toEqual([false, []]);
});

test('a register that is paired as a customer display starts anew as one', async () => {
  // Replaced by a function that does nothing, so that the restart can be counted without taking
  // place.
  const restart = vi.spyOn(platform, 'restart').mockImplementation(() => {});
  open();
  await pair(office.pairings.codeFor({ house: office.house, isDisplay: true }));
  await waitFor(() => expect(restart).toHaveBeenCalledOnce());
  expect(await SorvakCloudService.isCustomerDisplay()).toBe(true);
  expect(screen.queryByText(/^La caisse est associée/)).toBeNull();
});

test('all sales are sent again, and those that the back office doesn’t take are counted', async () => {
  expectConsole('[SorvakSaleSync]', '[Systeme] renvoi des ventes');
  // Stores a token directly, which makes the register a paired one without going through the
  // dialog.
  await SorvakCloudService.setJwt(tokenOf());
  await SorvakCloudService.persistBoSyncTierFromResponse({ bo_sync_tier: 'reporting' });
  writeSettings({ code_caisse: '3' });
  // All three are already marked as sent, so the test shows that sending again doesn't skip such
  // sales.
  const ids = [1, 2, 3].map((n) =>
    sellVente({ numero: `03-000${n}`, sorvakSalePushedAt: new Date() } as never),
  );
  // Refuses the batch, so the sales have to go one by one, and then refuses the second of them: 2
  // of 3 arrive and 1 fails. Returning undefined leaves the answer to the back office. The last
  // request heard is the one being decided.
  office.fate = async (request) =>
    request === 'POST sales/push-batch' ||
    (request === 'POST sales/push' && office.heard.at(-1)!.body.client_ticket_id === ids[1])
      ? { status: 422, says: { error: 'non' } }
      : undefined;
  open();
  await screen.findByText('Renvoyer toutes les ventes');
  press('Renvoyer toutes les ventes');
  await screen.findByText('Les ventes partent aussi sans cette fenêtre.');
  await screen.findByText('2/3 ticket(s) renvoyé(s), 1 en échec.');
  press('Fermer');

  // Switched off in the back office since the page was opened.
  await SorvakCloudService.persistBoSyncTierFromResponse({ bo_sync_tier: 'none' });
  // The page wasn't rendered anew, so the refusal shows that the setting is read at the press.
  press('Renvoyer toutes les ventes');
  await screen.findByText(/^Le back-office ne reçoit pas les ventes/);
});

test('a long press fetches the whole catalogue', async () => {
  await SorvakCloudService.setJwt(tokenOf());
  const sync = vi
    .spyOn(SorvakProgrammationSyncController, 'requestSorvakProgrammationSync')
    .mockResolvedValue();
  open();
  await screen.findByText('Synchroniser la programmation');
  // The button is held and not released, which makes it a long press; the press helper's click
  // would be a short one.
  fireEvent.mouseDown(findButton('Synchroniser la programmation'), { button: 0 });
  // Compares the whole list of calls, so a second call or another option would fail the test.
  await waitFor(() => expect(sync.mock.calls).toEqual([[{ forceFullCatalogPull: true, asksSeeding: true }]]));
});

test('the machine is described to its owner, and to the back office of a paired one', async () => {
  expectConsole('[Capacites]');
  render(<CetAppareilSettings />, { wrapper: AroundScreen });
  await screen.findByText('android');
  // Written after the page has appeared, so the name can only show up through the new scan.
  await saveRealmConfig('assigned_config_name', 'Terrasse');
  press('Rescanner');
  await screen.findByText('Terrasse');
  // Until the register is paired, scanning tells the back office nothing.
  expect(office.heard).toEqual([]);
  await SorvakCloudService.setJwt(tokenOf());
  // Makes the declaration fail once: the next scan shows the error and the one after it succeeds.
  office.fail('POST declare-capabilities', 'request lost');
  press('Rescanner');
  await screen.findByText('Échec du renvoi des capacités');
  press('Rescanner');
  await screen.findByText('Capacités renvoyées au back-office');
  // Takes the latest declaration, as an earlier one was made to fail.
  const told = office.heard.findLast(({ request }) => request === 'POST declare-capabilities')!;
  expect(screen.getByText(String(told.body.device_code))).toBeTruthy();
});
