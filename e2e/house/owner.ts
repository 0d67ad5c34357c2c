import { randomBytes, randomUUID } from 'node:crypto';
import { onTestFinished } from 'vitest';
import { House } from '../../fakes/back_office/House';
import { type PlayedBackOffice, startBackOffice } from '../../fakes/back_office/startBackOffice';

/** The back office of a new house, for the registers that are started from now on, which share a secret. */
export async function openBackOffice(): Promise<PlayedBackOffice> {
  const office = await startBackOffice();
  onTestFinished(() => office.close());
  // Registers of another test's house would be found, too, if it had the same id.
  office.house = new House(randomUUID(), 'Café du Port');
  office.house.tier = 'full';
  process.env.QUILLORA_BACK_OFFICE_ADDRESS = office.address;
  process.env.QUILLORA_MESH_SECRET = randomBytes(32).toString('hex');
  process.env.QUILLORA_PIN_SECRET = randomBytes(32).toString('hex');
  return office;
}

/** Sets the registers up, those too that are paired later. */
export function setRegisters({ house, lines }: PlayedBackOffice, values: object): void {
  const profile_updated_at = new Date().toISOString();
  house.profile = { profile_id: 'registers', profile_name: 'Caisses', profile_updated_at, values };
  lines.say({ type: 'config_update', requestId: 'profile' });
}

/** The codes of the registers that have told of a serial port, the first one first. */
export function registersWithPort({ heard }: PlayedBackOffice): unknown[] {
  const told = heard.filter(({ request }) => request === 'POST declare-capabilities');
  const codes = told.filter(({ body }) => String(body.available_ports)).map(({ body }) => body.device_code);
  return [...new Set(codes)];
}

/** Changes a record of this name, or adds one like it when the changes have an id. Answers the id. */
export function edit({ house }: PlayedBackOffice, type: string, libelle: string, changes: object): string {
  const records = [...house.rows].filter(([key]) => key.startsWith(`${type}:`));
  const [, known] = records.find(([, { payload }]) => payload?.libelle === libelle)!;
  const changed = { ...known.payload, ...changes } as { readonly id: string };
  house.write(`${type}:${changed.id}`, changed);
  return changed.id;
}

/** Has every register fetch the catalogue. */
export function sendCatalogue({ house, lines }: PlayedBackOffice): void {
  house.resyncs = ['catalogue'];
  lines.say({ type: 'sync_request', action: 'catalog_resync', requestId: 'catalogue' });
}
