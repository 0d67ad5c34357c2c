import type { ConfigurationFile } from '../../src/onboarding/import/ConfigurationFile';

type Article = NonNullable<ConfigurationFile['articles']>[number];
type Line = readonly [libelle: string, prix: number, more?: Partial<Article>];

/** The articles of a menu, numbered from 1. The lines of a page share its family, VAT and place on the register. */
export function carte(...pages: readonly (readonly [page: Partial<Article>, ...lines: Line[]])[]): Article[] {
  return pages
    .flatMap(([page, ...lines]) =>
      lines.map(([libelle, prix, more]) => ({ ...page, libelle, prix, ...more })),
    )
    .map((article, place) => ({ id: place + 1, ...article }));
}
