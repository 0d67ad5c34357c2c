import type { CentreProduction } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { isObject } from '../../platform/isObject';
import { canonicalText } from './joinCopies';
import { type Notes, readNotes, writeNotes } from './notes';
import { textIn } from './textIn';

/** A prep station, as far as slips need to know it. */
export type Station = Omit<CentreProduction, 'isValid' | 'dateCreation' | 'dateModification'>;

/** Who prepares what an order holds. */
type Preparation = {
  /** The ids of each article's prep stations. */
  readonly articles: Readonly<Record<string, readonly string[]>>;
  readonly centres: Readonly<Record<string, Station>>;
};

/** As this register's own categories say: whoever lacks one would have nobody make its dishes. */
export function preparationOf(realm: ObjectStore, articleIds: readonly string[]): Preparation {
  const articles = articleIds.flatMap((id) => {
    const centres = realm.find('Article', id)?.famille?.centresProduction ?? [];
    return centres.length > 0 ? [[id, [...centres]] as const] : [];
  });
  const centres = [...new Set(articles.flatMap(([, ids]) => ids))].flatMap((id) => {
    const station = realm.find('CentreProduction', id);
    return station ? [[id, copyStation(station)] as const] : [];
  });
  return { articles: Object.fromEntries(articles), centres: Object.fromEntries(centres) };
}

const copyStation = (station: Station): Station => ({
  id: station.id,
  libelle: station.libelle,
  imprimanteId: station.imprimanteId,
  espacementEntete: station.espacementEntete,
  unArticleParBon: station.unArticleParBon,
  imprimerQuantitesSousArticles: station.imprimerQuantitesSousArticles,
  imprimerNomCentre: station.imprimerNomCentre,
  imprimerDateHeure: station.imprimerDateHeure,
  imprimerNomVendeur: station.imprimerNomVendeur,
  imprimerSeparateurPlats: station.imprimerSeparateurPlats,
  neParCumulerArticles: station.neParCumulerArticles,
  nombreTickets: station.nombreTickets,
  actif: station.actif,
});

const isStation = (value: unknown): value is Station =>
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
    const centres = Array.isArray(ids) ? ids.filter((station) => textIn(station)) : [];
    if (centres.length > 0 && !realm.find('Article', id)?.famille) note(id, { centres });
  }
  for (const [id, station] of Object.entries(isObject(told.centres) ? told.centres : {}))
    if (isStation(station) && !realm.find('CentreProduction', id)) note(id, { centre: copyStation(station) });
}

/** The ids of the prep stations that make this article. */
export function stationsOfArticle(realm: ObjectStore, id: string): readonly string[] {
  const famille = realm.find('Article', id)?.famille;
  return famille ? famille.centresProduction : (readNotes(realm, id).centres ?? []);
}

export const findStation = (realm: ObjectStore, id: string): Station | null =>
  realm.find('CentreProduction', id) ?? readNotes(realm, id).centre ?? null;
