/*
 * Derives the keys by which the badge, the settings page and the diagnosis pick their texts from
 * the topology and health of the links. The functions are pure and get their state as arguments.
 * Both deduire functions test in the same order, a hub out of reach, then etatGlobal, then the
 * topology, so an earlier case hides the later ones.
 */
import type { MeshHealth, MeshStatus, TestLiaison } from '../topology/MeshHealth';

type Etat = Pick<MeshStatus, 'topologie' | 'hubAnnonce'> & Pick<MeshHealth, 'etatGlobal'>;

export const nbInjoignables = (health: Pick<MeshHealth, 'caisses'> | null | undefined): number =>
  health?.caisses.filter(({ etat }) => etat === 'injoignable').length ?? 0;

/** A hub is there, but not for this register: it sells on its own. */
export const estSansConcentrateur = ({ topologie, hubAnnonce }: Omit<Etat, 'etatGlobal'>): boolean =>
  topologie === 'solo' && hubAnnonce;

export type EtatPastille = 'degrade' | 'incomplet' | 'connexion' | 'maillage' | 'etoile' | 'seule';

/** What the badge in the top bar says; null where registers don't work together. */
export function deduireEtatPastille(
  state: Etat & Pick<MeshStatus, 'peerCount'> & { enabled: boolean },
): EtatPastille | null {
  if (!state.enabled) return null;
  if (estSansConcentrateur(state)) return 'degrade';
  if (state.etatGlobal) return state.etatGlobal;
  // A mesh without a linked peer falls through to 'seule'.
  if (state.topologie === 'maillage' && state.peerCount > 0) return 'maillage';
  return state.topologie === 'etoile' ? 'etoile' : 'seule';
}

export type EtatTopologie =
  'hubInjoignable' | 'incomplet' | 'connexion' | 'maillage' | 'etoile' | 'horsLigne';

export function deduireEtatTopologie(state: Etat): EtatTopologie {
  const { topologie, hubAnnonce, etatGlobal } = state;
  if (estSansConcentrateur(state)) return 'hubInjoignable';
  if (etatGlobal) return etatGlobal;
  if (topologie === 'maillage' || topologie === 'etoile') return topologie;
  // A null topology with a hub announced passes estSansConcentrateur, which asks for 'solo', and
  // is caught here.
  return hubAnnonce ? 'hubInjoignable' : 'horsLigne';
}

/** Whole minutes; 0 when either time isn't known. */
export function minutesDepuis(depuis: number | null | undefined, now: number | null | undefined): number {
  // An unknown start falls back to now, which makes the difference 0, and a start after now is
  // lifted to 0. 61 000 ms give floor(1.02) = 1.
  return Math.max(0, Math.floor(((now ?? 0) - (depuis ?? now ?? 0)) / 60_000));
}

type Resume = {
  readonly cle:
    | 'resumeSeule'
    | 'resumeConcentrateurRelie'
    | 'resumeConcentrateurInjoignable'
    | 'resumeIncomplet'
    | 'resumeConnexion'
    | 'resumeToutesReliees';
  readonly count: number;
};

/** The diagnosis in one line, by the key of its text. */
export function resumerDiagnostic(health: MeshHealth | null | undefined): Resume {
  if (!health) return { cle: 'resumeSeule', count: 0 };
  const { concentrateur, caisses } = health;
  // A hub entry decides alone; the states in caisses aren't looked at then.
  if (concentrateur)
    return {
      cle: concentrateur.relie ? 'resumeConcentrateurRelie' : 'resumeConcentrateurInjoignable',
      count: 0,
    };
  const count = nbInjoignables(health);
  // One register out of reach outweighs those still connecting: injoignable, connexion,
  // injoignable gives resumeIncomplet with 2.
  if (count > 0) return { cle: 'resumeIncomplet', count };
  if (caisses.some(({ etat }) => etat === 'connexion')) return { cle: 'resumeConnexion', count: 0 };
  return { cle: caisses.length > 0 ? 'resumeToutesReliees' : 'resumeSeule', count: caisses.length };
}

/**
 * The satisfies clause makes the compiler ask for a key for each resultat, while as const keeps
 * the literal strings.
 */
export const CLES_RESULTAT_TEST = {
  joignable: 'resultatJoignable',
  delai_depasse: 'resultatDelaiDepasse',
  refusee: 'resultatRefusee',
  adresse_inconnue: 'resultatAdresseInconnue',
} as const satisfies Record<TestLiaison['resultat'], string>;
