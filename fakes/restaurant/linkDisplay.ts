import { randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createDevice } from '../../device/createDevice';
import type { PlayedBackOffice } from '../back_office/startBackOffice';

type Folders = {
  readonly register: string;
  /** Becomes the customer display's. */
  readonly display: string;
};

const PICTURES = ['lake.webp', 'terrace.webp'].map((name) => {
  const bytes = readFileSync(join(import.meta.dirname, 'pictures', name));
  return [name, { type: 'image/webp', bytes }] as const;
});

/**
 * Gives a register a customer display, as the back office would: each of the two knows the other, and guests see the
 * house's pictures. Neither may run meanwhile.
 */
export async function linkDisplay(office: PlayedBackOffice, folders: Folders): Promise<void> {
  const { house, pairings } = office;
  const tokens = {
    register: pairings.tokenFor({ house }),
    display: pairings.tokenFor({ house, isDisplay: true }),
  };
  const idOf = (token: string) => String(pairings.deviceOf(token)!.claims.device_id);
  const linkKey = randomBytes(32).toString('hex');
  const profile = (name: string, values: object) => ({
    profile_id: name,
    profile_name: name,
    profile_updated_at: new Date().toISOString(),
    values: {
      ...values,
      customer_display_link_key: linkKey,
      customer_display_config_id: 'guests',
      customer_display_config_rev: '1',
    },
  });
  house.profile = profile('Caisse', { customer_display_device_id: idOf(tokens.display) });
  house.displayProfile = profile('Afficheur', {
    customer_display_caisse_device_id: idOf(tokens.register),
    customer_display_caisse_name: 'Caisse du restaurant',
  });
  house.guestContent = {
    config_id: 'guests',
    rev: '1',
    looks: { message_bienvenue: 'Bienvenue au bord du lac', theme: 'dark', couleur_accent: '#F59E0B' },
    pictures: Object.fromEntries(PICTURES),
  };
  office.save();

  // A register reads its profile when it is told to; it has its half of the link from the start.
  const link = JSON.stringify({ displayDeviceId: idOf(tokens.display), linkKey });
  await keepSecrets(folders.register, {
    '@sorvak_cloud_jwt': tokens.register,
    '@quillora_customer_display_link': link,
  });
  await keepSecrets(folders.display, { '@sorvak_cloud_jwt': tokens.display });
}

async function keepSecrets(dataFolder: string, secrets: Record<string, string>): Promise<void> {
  const device = await createDevice({ peripherals: {}, dataFolder });
  try {
    await device.platform.secure.setMany(secrets);
  } finally {
    await device.stop();
  }
}
