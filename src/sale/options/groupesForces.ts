import type { OptionChoisie } from '../../cart/ArticleVendu';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { prixOptionEffectif } from './prixOptionEffectif';

type Groupes = readonly SerializedGroupeOptions[] | null | undefined;

/** What was chosen for one unit: group id, then option id, then how many. Both keep the order of the first choice. */
export type OptionSelection = ReadonlyMap<string, ReadonlyMap<string, number>>;

/** An article with its options, as the cart takes it. */
export type LigneArticle<A> = A & {
  readonly quantity: 1;
  readonly sousArticles: readonly OptionChoisie[];
  /** How many units were configured together. */
  readonly originalQuantity: number;
  readonly itemIndex: number;
};

/** A group that leaves no choice: one option, of which one must be taken. */
export function estGroupeForce(groupe: SerializedGroupeOptions | null | undefined): boolean {
  return groupe?.choixMin === 1 && groupe.choixMax === 1 && groupe.sousArticles?.length === 1;
}

/** True when there is nothing to ask. */
export function tousGroupesForces(groupes: Groupes): boolean {
  return !!groupes?.length && groupes.every(estGroupeForce);
}

export function construireSelectionsForcees(groupes: Groupes): OptionSelection {
  const forces = groupes?.filter(estGroupeForce) ?? [];
  return new Map(forces.map(({ id, sousArticles }) => [id, new Map([[sousArticles[0]!.id, 1]])]));
}

export function construireSousArticlesForces(groupes: Groupes): OptionChoisie[] {
  return construireSousArticles(groupes, construireSelectionsForcees(groupes));
}

/** One line for each unit, with the options that can't be refused. */
export function construireArticlesForces<A extends { readonly groupesOptions?: Groupes }>(
  article: A,
  originalQuantity = 1,
): LigneArticle<A>[] {
  const sousArticles = construireSousArticlesForces(article.groupesOptions);
  return Array.from({ length: originalQuantity }, (_, unit) =>
    construireLigne(article, sousArticles, originalQuantity, unit),
  );
}

export function construireLigne<A>(
  article: A,
  sousArticles: readonly OptionChoisie[],
  originalQuantity: number,
  unit: number,
): LigneArticle<A> {
  return { ...article, quantity: 1, sousArticles, originalQuantity, itemIndex: unit + 1 };
}

/** The options of one unit, in the order of their choice. What the article no longer offers is left out. */
export function construireSousArticles(groupes: Groupes, selection: OptionSelection): OptionChoisie[] {
  const chosen = [...selection].flatMap(([groupeId, quantites]) => {
    const groupe = groupes?.find(({ id }) => id === groupeId);
    return [...quantites].flatMap(([optionId, quantite]) => {
      const option = groupe?.sousArticles?.find(({ id }) => id === optionId);
      return option && quantite > 0 ? [{ groupe, option, quantite }] : [];
    });
  });
  return chosen.map(({ groupe, option, quantite }, ordre) => ({
    articleId: option.id,
    familleId: option.familleId ?? null,
    libelle: (option.libelle || option.nom || '').toUpperCase(),
    quantite,
    prixUnitaire: prixOptionEffectif(groupe, option),
    ordre,
  }));
}
