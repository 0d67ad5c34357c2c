import type { Article } from '../data/records';
import type { TypeName } from '../data/schema/schemas';
import { holds } from '../data/store/conditions';
import type { ObjectStore } from '../data/store/ObjectStore';
import { idOf } from './idOf';
import type { InputRecord } from './readInputFields';

/** The group that an option is linked to, before the document and by it. */
type Link = {
  readonly before: string | null;
  readonly now: string | null;
  /** Said as the back office does, which knows one group for each option; a register may offer it in several. */
  readonly isOnlyOne: boolean;
};

/**
 * Articles and option groups know each other from both sides. After an import this brings the groups' lists in line
 * with what the imported articles say.
 */
export class OptionGroupRepair {
  readonly #links = new Map<string, Link>();
  /** The options that the document lists, by group. */
  readonly #listed = new Map<string, Set<unknown>>();
  /** The groups that an article offered before, by article. */
  readonly #offeredBefore = new Map<string, readonly string[]>();
  readonly #realm: ObjectStore;

  constructor(realm: ObjectStore) {
    this.#realm = realm;
  }

  /** To be called before the record is stored. */
  note(type: TypeName, record: InputRecord): void {
    const id = String(record.id);
    if (type === 'GroupeOptions' && Array.isArray(record.sousArticles))
      this.#listed.set(id, new Set(record.sousArticles.map(idOf)));
    if (type !== 'Article') return;
    const { groupeOptionsId, groupeOptions } = record;
    const article = this.#realm.find('Article', id);
    if (groupeOptionsId !== undefined || groupeOptions !== undefined) {
      const now = String(idOf(groupeOptionsId) ?? idOf(groupeOptions) ?? '').trim() || null;
      const before = this.#links.get(id)?.before ?? article?.groupeOptions?.id ?? null;
      this.#links.set(id, { before, now, isOnlyOne: groupeOptionsId !== undefined });
    }
    if (article && Array.isArray(record.groupesOptions))
      this.#offeredBefore.set(
        id,
        article.groupesOptions.map(({ id }) => id),
      );
  }

  run(): void {
    const realm = this.#realm;
    for (const groupe of realm.all('GroupeOptions')) {
      const belongs = ({ id }: Article) => {
        const link = this.#links.get(id);
        if (!link || link.now === link.before || link.now === groupe.id) return true;
        if (link.isOnlyOne) return false;
        return link.before !== groupe.id || (this.#listed.get(groupe.id)?.has(id) ?? false);
      };
      const own = { typeArticle: 'sous_article', groupeOptions: groupe };
      const offers = realm
        .all('Article')
        .where({ groupesOptions: holds(groupe) })
        .toArray();
      const offering = new Set(offers.map(({ id }) => id));
      const stillOffers = ({ id }: Article) =>
        offering.has(id) || !this.#offeredBefore.get(id)?.includes(groupe.id);

      groupe.sousArticles = once([
        ...groupe.sousArticles.filter(belongs),
        ...realm.all('Article').where(own),
      ]);
      groupe.articles = once([...groupe.articles.filter(stillOffers), ...offers]);
    }
  }
}

const once = (articles: readonly Article[]): Article[] => [
  ...new Map(articles.map((article) => [article.id, article])).values(),
];
