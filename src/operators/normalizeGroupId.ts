import { QL_DEFAULT_IDS } from '../data/QL_DEFAULT_IDS';

const { groupeManager, groupeResponsable, groupeCaissier } = QL_DEFAULT_IDS;

/** How older data names the system groups. */
const ALIASES = new Map<string, string>([
  ['manager', groupeManager],
  ['administrateur', groupeManager],
  ['admin', groupeManager],
  ['responsable', groupeResponsable],
  ['caissier', groupeCaissier],
]);

/** The id of the group that is meant; null when none is. */
export function normalizeGroupId(value: unknown): string | null {
  const id = String(value ?? '').trim();
  return ALIASES.get(id.toLowerCase()) ?? (id || null);
}
