/*
 * Brings a terminal from unconnected to usable with the values of the form, one sequence per
 * model. Each sequence reports its progress through say and returns the key of the success text; a
 * failing step rejects and skips the rest. Cleaning up after a failure is left to the caller,
 * testDriver in useTpeSettings, which also provides the signal.
 */
import type { TextKey } from '../../i18n/TextKey';
import { untilAborted } from '../../platform/time/untilAborted';
import { NexiOpiService } from '../NexiOpiService';
import type { TpeModel } from '../TERMINAL_MODELS';
import { WorldlineTimService } from '../WorldlineTimService';
import { filledIn, type TpeForm } from './tpeForm';

type ConnectionTest = (
  form: TpeForm,
  /** Hears how far it is. */
  say: (message: string) => void,
  takenAway: AbortSignal,
) => Promise<Extract<TextKey, `settings.tpeSettings.success.${string}`>>;

/**
 * An emptied field counts as its usual value before parsing, so the text "7784" and an empty field
 * both give a number.
 */
const portOf = (form: TpeForm, cle: Parameters<typeof filledIn>[1]) =>
  Number.parseInt(filledIn(form, cle), 10);

/** Leaves the terminal ready for payments. */
const testWorldlineTim: ConnectionTest = async (form, say, takenAway) => {
  // The work has already begun when it arrives here. An abort ends the waiting and keeps the later
  // steps from starting, but doesn't stop the work itself.
  const step = <R>(work: Promise<R>) => untilAborted(takenAway, work);
  // A missing status, or one with an empty connectionStatus, reads as 'OK'.
  const state = async () => (await step(WorldlineTimService.getStatus()))?.connectionStatus || 'OK';
  // A standing connection ends the test here, without another initialize or login.
  if (WorldlineTimService.isConnected) {
    say(`Déjà connecté (état: ${await state()})`);
    return 'settings.tpeSettings.success.alreadyConnected';
  }
  // The order is fixed: settings first, then connection, login and finally the shift.
  await step(
    WorldlineTimService.initialize({
      connectionMode: form.tim_connection_mode,
      terminalId: form.tim_terminal_id,
      ipAddress: form.tim_ip_address,
      port: portOf(form, 'tim_port'),
      commitTimeout: 20,
      tipAllowed: form.tim_tip_allowed === 'true',
      dccAllowed: form.tim_dcc_allowed === 'true',
    }),
  );
  say('Connexion en cours...');
  await step(WorldlineTimService.connect());
  say('Login en cours...');
  await step(WorldlineTimService.login());
  say('Activation du shift...');
  await step(WorldlineTimService.activate());
  say(`Connecté et activé (état: ${await state()})`);
  return 'settings.tpeSettings.success.timConnected';
};

/** Leaves the terminal connected and logged in. */
const testNexiOpi: ConnectionTest = async (form, say, takenAway) => {
  const step = <R>(work: Promise<R>) => untilAborted(takenAway, work);
  if (NexiOpiService.isConnected) {
    const { ipAddress, port } = await step(NexiOpiService.getStatus());
    say(`Déjà connecté (${ipAddress}:${port})`);
    return 'settings.tpeSettings.success.alreadyConnected';
  }
  // The two channels have separate ports: port is channel 0, port1 is channel 1.
  await step(
    NexiOpiService.initialize({
      ipAddress: form.nexi_ip_address,
      port: portOf(form, 'nexi_port'),
      port1: portOf(form, 'nexi_port_channel1'),
      workstationId: filledIn(form, 'nexi_workstation_id'),
    }),
  );
  say('Connexion TCP...');
  await step(NexiOpiService.connect());
  say('Login OPI...');
  await step(NexiOpiService.login());
  say(`Connecté et loggé (${form.nexi_ip_address}:${filledIn(form, 'nexi_port')})`);
  return 'settings.tpeSettings.success.nexiConnected';
};

/**
 * Looked up by model, so a new TpeModel doesn't compile without an entry.
 */
export const CONNECTION_TESTS: Readonly<Record<TpeModel, ConnectionTest>> = {
  worldline_tim: testWorldlineTim,
  nexi_opi: testNexiOpi,
  // Its page has a ping in place of it.
  yavin_local: testWorldlineTim,
};
