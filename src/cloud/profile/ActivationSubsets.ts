import type { ProfileType } from './profileFlags';

/** The profile's lists of what is on; everything else of that type is off on this register. */
export const ACTIVATION_SUBSETS: Readonly<Record<string, ProfileType>> = {
  active_mode_paiement_ids: 'ModePaiement',
  active_remise_ids: 'Remise',
  active_centre_production_ids: 'CentreProduction',
  visible_ecran_ids: 'Ecran',
};

/** Ids from a list or its JSON text; none from anything else. */
export function parseIdList(value: unknown): string[] {
  const list = typeof value === 'string' ? parsed(value) : value;
  return Array.isArray(list) ? list.map((id) => String(id ?? '').trim()).filter(Boolean) : [];
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
