import type { ConfigurationFile } from '../../src/onboarding/import/ConfigurationFile';

type Article = NonNullable<ConfigurationFile['articles']>[number];
type Line = readonly [libelle: string, prix: number, more?: Partial<Article>];

/** Lines of a menu that share their family, VAT and place on the register. */
export type Page = readonly [page: Partial<Article>, ...lines: Line[]];

/** The articles of a menu, numbered from 1. One with a price to take away has a price for each way. */
export function carte(...pages: readonly Page[]): Article[] {
  return pages
    .flatMap(([page, ...lines]) =>
      lines.map(([libelle, prix, more]) => {
        const prices = more?.prixEmporte ? { prixType: 'multiple', prixSurPlace: prix } : {};
        return { ...page, ...prices, libelle, prix, ...more };
      }),
    )
    .map((article, place) => ({ id: place + 1, ...article }));
}
