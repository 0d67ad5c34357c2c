import type { CentreProduction } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { isObject } from '../../platform/isObject';
import { canonicalText } from './joinCopies';
import { type Notes, readNotes, writeNotes } from './notes';
import { textIn } from './textIn';

/** A prep station, as far as slips need to know it. */
export type Centre = Omit<CentreProduction, 'isValid' | 'dateCreation' | 'dateModification'>;

/** Who prepares what an order holds. */
type Preparation = {
  /** The ids of each article's prep stations. */
  readonly articles: Readonly<Record<string, readonly string[]>>;
  readonly centres: Readonly<Record<string, Centre>>;
};

/** As this register's own categories say: whoever lacks one would have nobody make its dishes. */
export function preparationOf(realm: ObjectStore, articleIds: readonly string[]): Preparation {
  const articles = articleIds.flatMap((id) => {
    const centres = realm.find('Article', id)?.famille?.centresProduction ?? [];
    return centres.length > 0 ? [[id, [...centres]] as const] : [];
  });
  const centres = [...new Set(articles.flatMap(([, ids]) => ids))].flatMap((id) => {
    const centre = realm.find('CentreProduction', id);
    return centre ? [[id, copyCentre(centre)] as const] : [];
  });
  return { articles: Object.fromEntries(articles), centres: Object.fromEntries(centres) };
}

const copyCentre = (centre: Centre): Centre => ({
  id: centre.id,
  libelle: centre.libelle,
  imprimanteId: centre.imprimanteId,
  espacementEntete: centre.espacementEntete,
  unArticleParBon: centre.unArticleParBon,
  imprimerQuantitesSousArticles: centre.imprimerQuantitesSousArticles,
  imprimerNomCentre: centre.imprimerNomCentre,
  imprimerDateHeure: centre.imprimerDateHeure,
  imprimerNomVendeur: centre.imprimerNomVendeur,
  imprimerSeparateurPlats: centre.imprimerSeparateurPlats,
  neParCumulerArticles: centre.neParCumulerArticles,
  nombreTickets: centre.nombreTickets,
  actif: centre.actif,
});

const isCentre = (value: unknown): value is Centre =>
  isObject(value) &&
  Boolean(textIn(value.id) && textIn(value.libelle)) &&
  Number.isSafeInteger(value.espacementEntete) &&
  Number.isSafeInteger(value.nombreTickets);

/** Remembers it for what has no category or no such prep station here, inside the caller's write transaction. */
export function storePreparation(realm: ObjectStore, told: unknown): void {
  if (!isObject(told)) return;
  const note = (id: string, news: Pick<Notes, 'centre' | 'centres'>) => {
    const notes = readNotes(realm, id);
    const next = { ...notes, ...news };
    if (canonicalText(next) !== canonicalText(notes)) writeNotes(realm, id, next);
  };
  for (const [id, ids] of Object.entries(isObject(told.articles) ? told.articles : {})) {
    const centres = Array.isArray(ids) ? ids.filter((centre) => textIn(centre)) : [];
    if (centres.length > 0 && !realm.find('Article', id)?.famille) note(id, { centres });
  }
  for (const [id, centre] of Object.entries(isObject(told.centres) ? told.centres : {}))
    if (isCentre(centre) && !realm.find('CentreProduction', id)) note(id, { centre: copyCentre(centre) });
}

/** The ids of the prep stations that make this article. */
export function centresOfArticle(realm: ObjectStore, id: string): readonly string[] {
  const famille = realm.find('Article', id)?.famille;
  return famille ? famille.centresProduction : (readNotes(realm, id).centres ?? []);
}

export const findCentre = (realm: ObjectStore, id: string): Centre | null =>
  realm.find('CentreProduction', id) ?? readNotes(realm, id).centre ?? null;
