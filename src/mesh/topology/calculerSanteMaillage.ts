import { nameIn } from '../transport/MeshFrame';
import type { DiscoveredService } from '../transport/MultiCaisseDiscoveryProtocol';

/** How long a register that is known may stay without a link before it counts as out of reach. */
const DELAI_CONNEXION_MS = 30_000;
/** A register that nobody mentions for so long is forgotten. */
const OUBLI_MS = 120_000;

export type EtatCaisse = 'reliee' | 'connexion' | 'injoignable';

export type SanteCaisse = {
  readonly deviceId: string;
  readonly nom: string;
  readonly ip: string | null;
  readonly etat: EtatCaisse;
  /** Milliseconds since 1970. */
  readonly depuis: number;
  /** The registers that are linked to it. */
  readonly vuePar: readonly string[];
};

type Suivi = {
  /** Since when it is waited for; null while it is linked. */
  readonly premiereVueA: number | null;
  readonly derniereVueA: number;
  readonly etat: EtatCaisse;
  readonly depuis: number;
};

/** What is carried from one look to the next. */
export type SanteEtat = ReadonlyMap<string, Suivi>;

export type Liaison = {
  readonly deviceId: string | null;
  readonly nom: string | null;
  readonly ip: string | null;
};

/** The registers that another one says it is linked to. */
export type ListePairs = {
  readonly recuA: number;
  readonly nom: string | null;
  readonly liens: readonly {
    readonly deviceId: string;
    readonly deviceName: string | null;
    readonly ip: string | null;
  }[];
};

type Vues = {
  readonly liaisons?: readonly Liaison[];
  readonly services?: readonly DiscoveredService[];
  readonly listesPairs?: ReadonlyMap<string, ListePairs>;
  readonly etat?: SanteEtat;
};

type Connue = { nom: string | null; ips: (string | null)[]; vuePar: Set<string>; reliee: boolean };

export type EtatGlobal = 'incomplet' | 'connexion' | null;

/** How each other register is linked, from all that this one knows of them. */
export function calculerSanteMaillage(
  { liaisons = [], services = [], listesPairs = new Map(), etat = new Map() }: Vues,
  { now, selfDeviceId }: { readonly now: number; readonly selfDeviceId: string | null },
): { readonly etatGlobal: EtatGlobal; readonly caisses: SanteCaisse[]; readonly etat: SanteEtat } {
  const connues = new Map<string, Connue>();

  function mention(id: unknown, nom: string | null, ip: string | null): Connue | undefined {
    const deviceId = nameIn(id);
    if (deviceId === null || deviceId === selfDeviceId) return undefined;
    const connue = connues.get(deviceId) ?? { nom: null, ips: [], vuePar: new Set(), reliee: false };
    connues.set(deviceId, connue);
    connue.nom ||= nom;
    connue.ips.push(ip);
    return connue;
  }

  // In the order of what is surest.
  for (const { deviceId, nom, ip } of liaisons) {
    const connue = mention(deviceId, nom, ip);
    if (connue) connue.reliee = true;
  }
  for (const { role, deviceId, deviceName, ip } of services)
    if (role !== 'hub') mention(deviceId, deviceName, ip);
  for (const [reporter, { nom, liens }] of listesPairs)
    for (const { deviceId, deviceName, ip } of liens)
      mention(deviceId, deviceName, ip)?.vuePar.add(nom || reporter);

  const lately = ([, { derniereVueA }]: [string, Suivi]) => now - derniereVueA < OUBLI_MS;
  const suivis = new Map([...etat].filter(lately));
  const caisses = [...connues].map(([deviceId, { nom, ips, vuePar, reliee }]): SanteCaisse => {
    const suivi = follow(suivis.get(deviceId), reliee, now);
    suivis.set(deviceId, suivi);
    const { etat, depuis } = suivi;
    const ip = ips.find(Boolean) ?? null;
    return { deviceId, nom: nom || deviceId, ip, etat, depuis, vuePar: [...vuePar] };
  });
  caisses.sort((a, b) => a.nom.localeCompare(b.nom));
  return { etatGlobal: worstOf(caisses), caisses, etat: suivis };
}

function follow(previous: Suivi | undefined, reliee: boolean, now: number): Suivi {
  const premiereVueA = reliee ? null : (previous?.premiereVueA ?? now);
  const isLate = premiereVueA !== null && now - premiereVueA >= DELAI_CONNEXION_MS;
  const etat = reliee ? 'reliee' : isLate ? 'injoignable' : 'connexion';
  const depuis = previous?.etat === etat ? previous.depuis : now;
  return { premiereVueA, derniereVueA: now, etat, depuis };
}

function worstOf(caisses: readonly SanteCaisse[]): EtatGlobal {
  if (caisses.some(({ etat }) => etat === 'injoignable')) return 'incomplet';
  return caisses.some(({ etat }) => etat === 'connexion') ? 'connexion' : null;
}
