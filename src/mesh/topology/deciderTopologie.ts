import { type DiscoveredService, pickTargets } from '../transport/MultiCaisseDiscoveryProtocol';

/** Alone, each register with every other, or all through a hub. */
export type Topologie = 'solo' | 'maillage' | 'etoile';

export type TopologieEtat = {
  readonly topologie: Topologie | null;
  /** When a hub was last there to link to. */
  readonly hubVuA: number | null;
  readonly hubAnnonce: boolean;
  /** Since when a hub is announced that can't be reached. */
  readonly hubInjoignableDepuis: number | null;
};

type Decision = Pick<TopologieEtat, 'hubVuA' | 'hubAnnonce'> & {
  readonly topologie: Topologie;
  readonly cibles: readonly DiscoveredService[];
  /** To be dialled also while the register works alone. */
  readonly hubCible: DiscoveredService | null;
};

/** A hub that is restarted doesn't send the registers to each other. */
const HUB_GRACE_MS = 60_000;

export function deciderTopologie(
  services: readonly DiscoveredService[],
  previous: Partial<TopologieEtat>,
  { now, selfDeviceId }: { readonly now: number; readonly selfDeviceId: string | null },
): Decision {
  const cibles = pickTargets(services, { selfDeviceId });
  const [first] = cibles;
  if (first?.role === 'hub') {
    const seen = { hubAnnonce: true, hubVuA: now, hubCible: first };
    return previous.hubInjoignableDepuis
      ? { topologie: 'solo', cibles: [], ...seen }
      : { topologie: 'etoile', cibles, ...seen };
  }
  const { topologie, hubVuA = null } = previous;
  if (topologie === 'etoile' && hubVuA !== null && now - hubVuA < HUB_GRACE_MS)
    return { topologie, cibles: [], hubAnnonce: false, hubVuA, hubCible: null };
  const none = { hubAnnonce: false, hubVuA: null, hubCible: null };
  return { topologie: first ? 'maillage' : 'solo', cibles, ...none };
}
