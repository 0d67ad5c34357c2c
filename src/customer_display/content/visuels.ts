import type { CustomerDisplayBoContent, CustomerDisplayVisual } from './CustomerDisplayBoContent';

/** The kinds of pictures that every display can show. */
export const EXTENSIONS: Readonly<Record<string, string>> = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
};

/** After what it holds: two pictures that look the same share one file. */
export const nomFichierVisuel = ({
  sha256,
  contentType,
}: Pick<CustomerDisplayVisual, 'sha256' | 'contentType'>): string => `${sha256}.${EXTENSIONS[contentType]}`;

type Cache = {
  /** One for each missing file. */
  readonly aTelecharger: readonly CustomerDisplayVisual[];
  readonly aSupprimer: readonly string[];
};

export function planifierCache(
  visuels: readonly CustomerDisplayVisual[],
  presents: readonly string[],
): Cache {
  const wanted = new Map(visuels.map((visuel) => [nomFichierVisuel(visuel), visuel]));
  return {
    aTelecharger: [...wanted].filter(([name]) => !presents.includes(name)).map(([, visuel]) => visuel),
    aSupprimer: presents.filter((name) => !wanted.has(name)),
  };
}

export type DisplayableVisual = CustomerDisplayVisual & { readonly chemin: string };

/** Those whose file is here. */
export const visuelsAffichables = (
  { visuels }: Pick<CustomerDisplayBoContent, 'visuels'>,
  presents: readonly string[],
  folder: string,
): readonly DisplayableVisual[] =>
  visuels
    .filter((visuel) => presents.includes(nomFichierVisuel(visuel)))
    .map((visuel) => ({ ...visuel, chemin: `${folder}/${nomFichierVisuel(visuel)}` }));
