// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { MeshStatusIndicator } from '../MeshStatusIndicator';
import { MultiCaisseOfflineBanner } from '../MultiCaisseOfflineBanner';
import { MultiCaisseOutboxAlert } from '../MultiCaisseOutboxAlert';
import { MultiCaisseSyncService as mesh } from '../MultiCaisseSyncService';
import type { MeshHealth, MeshStatus } from '../topology/MeshHealth';
import { MultiCaisseSettings } from './MultiCaisseSettings';

const MINUTE = 60_000;
let register: TestRegister;

// The register is made anew for each test, but mesh is one object shared by all of them: enabled
// is switched on here and off again afterwards.
beforeEach(async () => {
  register = await freshRegister();
  mesh.enabled = true;
});
afterEach(async () => {
  // Unmounts first, so that the timers and listeners of the screens are gone before the spies are
  // undone and the register closes.
  cleanup();
  vi.restoreAllMocks();
  mesh.enabled = false;
  await register.close();
});

/** What the links are like, as the screens read it. */
function links(status: Partial<MeshStatus>, health: Partial<MeshHealth> = {}): void {
  // The defaults are those of a register without links, so a call names just what differs. A later
  // call replaces the answers of the earlier one.
  const none = { topologie: null, hubAnnonce: false, peerCount: 0 };
  vi.spyOn(mesh, 'getMeshStatus').mockReturnValue({ ...none, ...status });
  const nothing = { etatGlobal: null, caisses: [], concentrateur: null };
  vi.spyOn(mesh, 'getMeshHealth').mockReturnValue({ ...nothing, ...health });
}
/**
 * Calling links() changes what the service answers, but the screens don't notice by themselves;
 * this event makes them read again.
 */
const told = () => act(() => mesh._emit('connectionChange', { connected: true }));

const BAR = { deviceId: 'B', nom: 'Bar', ip: '10.0.0.2', vuePar: ['Terrasse'] };

test('the badge counts who is out of reach, and opens what is known of each', async () => {
  // The extra second keeps the age clear of the edge: 181 000 ms give 3 whole minutes, and 59 s
  // may pass before it would be 4.
  const depuis = Date.now() - 3 * MINUTE - 1000;
  links(
    { topologie: 'maillage', peerCount: 1 },
    {
      etatGlobal: 'incomplet',
      caisses: [
        { ...BAR, etat: 'injoignable', depuis },
        { ...BAR, deviceId: 'C', nom: 'Caveau', ip: null, etat: 'reliee', depuis, vuePar: [] },
        { ...BAR, deviceId: 'D', nom: 'Quai', etat: 'injoignable', depuis, refus: 'code' },
      ],
    },
  );
  render(<MeshStatusIndicator />, { wrapper: AroundScreen });
  // Two of the three registers are 'injoignable', so the badge says 2 and not the peerCount of 1.
  fireEvent.click(screen.getByRole('button', { name: 'Maillage incomplet : 2 caisses injoignables' }));
  const dialog = within(screen.getByRole('dialog', { name: 'État du multi-caisse' }));
  for (const text of ['Injoignable depuis 3 min', 'Vue par Terrasse', 'Reliée', 'Adresse inconnue'])
    expect(dialog.getByText(text)).toBeTruthy();
  // Quai is the one entry with refus 'code'.
  expect(dialog.getByText(/^Deux caisses ont le même code caisse/)).toBeTruthy();

  const tested = { nom: null, ip: null };
  vi.spyOn(mesh, 'testerLiaisons').mockResolvedValue([
    { ...tested, deviceId: 'B', resultat: 'delai_depasse' },
    { ...tested, deviceId: 'C', resultat: 'adresse_inconnue' },
    { ...tested, deviceId: 'D', resultat: 'joignable' },
  ]);
  fireEvent.click(dialog.getByRole('button', { name: 'Tester les liaisons' }));
  // Waits for the mocked promise; once this text is there, the other results can be looked up at
  // once.
  expect(await dialog.findByText('Pas de réponse')).toBeTruthy();
  expect(dialog.getByText('Test impossible (adresse inconnue)')).toBeTruthy();
  // It answers, but lets nobody in.
  expect(dialog.queryByText('Joignable')).toBeNull();
});

test('a hub out of reach is told across the screen until it is back, and nothing is where registers work alone', () => {
  // 'solo' with a hub announced is what the helpers call 'degrade'.
  links({ topologie: 'solo', hubAnnonce: true });
  render(
    <>
      <MeshStatusIndicator inPlaceOf="logo" />
      <MultiCaisseOfflineBanner />
      <MultiCaisseOutboxAlert />
    </>,
    { wrapper: AroundScreen },
  );
  expect(screen.getByText('Concentrateur injoignable : vente en solo')).toBeTruthy();
  links({ topologie: 'etoile', hubAnnonce: true });
  told();
  expect(screen.queryByText('Concentrateur injoignable : vente en solo')).toBeNull();
  expect(screen.getByRole('button', { name: 'Connecté au concentrateur' })).toBeTruthy();

  // The event below only tells the screens, so the flag has to be switched by hand before it. The
  // badge then has nothing to say and shows what it stands in place of.
  mesh.enabled = false;
  act(() => mesh._emit('configurationBoChange', { changement: 'desactive' }));
  expect(screen.getByText('Multi-caisse désactivé par le back-office')).toBeTruthy();
  expect(screen.getByText('logo')).toBeTruthy();
  // Mesh is off by now, and the alert for waiting sales has to show all the same.
  act(() => mesh._emit('outboxOverflow', { count: 500 }));
  expect(screen.getByText(/500 ventes en attente/)).toBeTruthy();
});

test('the settings say what the back office decided, and more once it is on', async () => {
  writeSettings({ multicaisse_enabled: 'true', assigned_config_name: 'Auberge' });
  // The stored setting says enabled, so it is this refusal that makes the state 'Non disponible'.
  const tier = vi.spyOn(mesh.settings, 'isMultiCaisseAllowed').mockResolvedValue(false);
  links({ topologie: 'solo' });
  render(<MultiCaisseSettings />, { wrapper: AroundScreen });
  expect(await screen.findByText('Non disponible')).toBeTruthy();
  // Looked up only after the awaited text, when the state is loaded: the card is missing by
  // decision and not because nothing was read yet.
  expect(screen.queryByText('Pairs découverts')).toBeNull();

  tier.mockResolvedValue(true);
  // Without the event the new answer of the mock would go unnoticed, as the back office state
  // isn't read on a timer.
  act(() => mesh._emit('configurationBoChange', { changement: 'active' }));
  expect(await screen.findByText('Géré par le back-office (Configuration « Auberge »)')).toBeTruthy();
  expect(screen.getByText('Découverte automatique')).toBeTruthy();
  // links() gave 'solo' without an announced hub, which the page calls 'horsLigne'.
  expect(await screen.findByRole('button', { name: /^Hors-ligne/ })).toBeTruthy();
  expect(screen.getByText("Aucun pair détecté pour l'instant.")).toBeTruthy();
});
