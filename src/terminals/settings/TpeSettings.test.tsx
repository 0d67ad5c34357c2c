// @vitest-environment jsdom

import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../../fakes/ownNetwork';
import { startPinPad } from '../../../fakes/pin_pad/startPinPad';
import { playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import { startYavinTerminal } from '../../../fakes/yavin_terminal/startYavinTerminal';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { RealmService } from '../../data/RealmService';
import type { SettingKey } from '../../data/settings/SETTINGS';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { NexiOpiService } from '../NexiOpiService';
import { terminalUse } from '../terminalUse';
import { WorldlineTimService } from '../WorldlineTimService';
import { TpeSettings } from './TpeSettings';

let register: TestRegister;
const network = ownNetwork();

beforeEach(async () => {
  register = await freshRegister({ own: { network: `${network}.1` } });
});
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  await NexiOpiService.dispose();
  await register.close();
});

const open = () => render(<TpeSettings />, { wrapper: AroundScreen });
const tap = (name: string) => fireEvent.click(findButton(name));
const type = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } });
async function choose(list: string, option: string): Promise<void> {
  fireEvent.click(screen.getByLabelText(list));
  fireEvent.click(await screen.findByRole('option', { name: new RegExp(`${option}$`) }));
}
const stored = (...keys: SettingKey[]) => keys.map((cle) => loadRealmConfig(cle));

test('a Worldline terminal is found by its number, saved, tried and left ready', async () => {
  const terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  open();
  tap('Sauvegarder');
  await screen.findByText('L’identifiant du terminal est requis en mode Broadcast');
  expect(stored('tpe_model', 'tim_port')).toEqual(['worldline_tim', null]);

  type('Identifiant du terminal (TID)', '12345678');
  fireEvent.click(screen.getByLabelText('Activer les TIPs sur le terminal'));
  // The register still tries the settings that it had at its start, and fails with them later.
  let failLate = () => {};
  writeSettings({ tim_terminal_id: '1' });
  terminal.before.connect = vi
    .fn()
    .mockImplementationOnce(
      () => new Promise((_, reject) => (failLate = () => reject(new Error('TID inconnu')))),
    );
  void WorldlineTimService.autoConnect(0);
  await waitFor(() => expect(terminal.calls).toContain('connect'));
  tap('Tester');
  await screen.findByText('Connecté et activé (état: CONNECTED)');
  expect(stored('tim_terminal_id', 'tim_port', 'tim_tip_allowed')).toEqual(['12345678', '7784', 'true']);
  expect(RealmService.getReadable().all('Configuration').where({ cle: 'tim_port' }).first()).toMatchObject({
    id: expect.stringMatching(/^tim_port_\d+$/),
    categorie: 'tpe',
    description: 'Configuration TPE - tim_port',
  });
  expect(terminal.config).toMatchObject({ terminalId: '12345678', port: 7784, tipAllowed: true });
  failLate();
  await new Promise((resolve) => setImmediate(resolve));
  expect(await WorldlineTimService.isReady()).toBe(true);

  await WorldlineTimService.dispose();
  terminal.before.login = () => Promise.reject(new Error('TID inconnu'));
  tap('Tester');
  await screen.findByText('Échec : TID inconnu');
  expect(terminal.calls.at(-1)).toBe('dispose');

  // A test must not end the payment that runs.
  terminal.calls.length = 0;
  let pay = () => {};
  const paying = terminalUse.run(() => new Promise<void>((resolve) => (pay = resolve)));
  tap('Tester');
  await screen.findByText('Échec : Terminal occupé');
  expect(terminal.calls).toEqual([]);
  pay();
  await paying;
});

test('another kind of terminal is taken at once, and a Nexi one logged in', async () => {
  const pad = await startPinPad({ host: `${network}.2` });
  open();
  await choose('Modèle de terminal', 'Nexi OPI');
  expect(stored('tpe_model', 'nexi_port')).toEqual(['nexi_opi', null]);
  type('Adresse IP du PINpad', pad.address.host);
  type('Port Channel 0 (POS → PINpad)', `${pad.address.port}`);
  type('Port Channel 1 (PINpad → POS)', pad.settings().nexi_port_channel1);
  // What a payment left behind that never reached the terminal, as its port was wrong.
  await NexiOpiService.initialize({ ipAddress: pad.address.host, port: 1 });
  await NexiOpiService.connect();
  tap('Tester');
  await screen.findByText(`Connecté et loggé (${pad.address.host}:${pad.address.port})`);
  expect(stored('nexi_port_channel1')).toEqual(['4112']);
  tap('Tester');
  await screen.findByText(`Déjà connecté (${pad.address.host}:${pad.address.port})`);
  await pad.close();
});

test('a Yavin terminal is stored by its bare address, and asked whether it is there', async () => {
  const yavin = await startYavinTerminal();
  writeSettings({ tpe_model: 'yavin_local' });
  open();
  tap('Ping');
  await screen.findByText('Indiquez l’adresse IP ou le nom du terminal Yavin');
  type("Adresse IP ou nom d'hôte", `http://${yavin.host}/local`);
  tap('Sauvegarder');
  expect(stored('yavin_local_host')).toEqual([yavin.host]);
  tap('Ping');
  await screen.findByText('Terminal joignable (ping OK)');
  await yavin.close();
  tap('Ping');
  await screen.findAllByText(/^Pas de réponse/);
  expect(screen.queryByText('Terminal joignable (ping OK)')).toBeNull();
});

test('a setting that can’t be written is said, and the others are written all the same', async () => {
  expectConsole('Erreur sauvegarde tim_connection_mode', 'Réglages du terminal non enregistrés');
  writeSettings({ tim_terminal_id: '1' });
  open();
  const { write } = platform.database;
  let writes = 0;
  platform.database.write = (piece) => {
    if (++writes === 2) throw new Error('disk full');
    return write(piece);
  };
  tap('Sauvegarder');
  await screen.findByText("Des réglages du terminal n'ont pas pu être sauvegardés");
  expect(screen.queryByText('Configuration TPE sauvegardée')).toBeNull();
  expect(stored('tpe_model', 'tim_connection_mode', 'tim_port')).toEqual(['worldline_tim', null, '7784']);
});

test('a kind of terminal that this version doesn’t know can only be replaced', () => {
  writeSettings({ tpe_model: 'other' });
  open();
  screen.getByText('Sélectionner un modèle');
  screen.getByText(/n'est pas encore disponible\.$/);
  expect(() => findButton('Sauvegarder')).toThrow();
});
