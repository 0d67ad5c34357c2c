import type { Article } from '../data/records';
import type { TypeName } from '../data/schema/schemas';
import { holds } from '../data/store/conditions';
import type { ObjectStore } from '../data/store/ObjectStore';
import { idOf } from './idOf';
import type { InputRecord } from './readInputFields';

type Membership = {
  readonly groupe: string | null;
  /** The back office knows one group for each option; a register may offer it in several. */
  readonly isOnlyOne: boolean;
};

/**
 * Articles and option groups know each other from both sides. After an import this brings the groups' lists in line
 * with what the imported articles say.
 */
export class OptionGroupRepair {
  readonly #memberships = new Map<string, Membership>();
  /** The options that the document lists, by group. */
  readonly #listed = new Map<string, Set<unknown>>();
  /** The groups that an article offered before, by article. */
  readonly #offeredBefore = new Map<string, readonly string[]>();

  constructor(private readonly realm: ObjectStore) {}

  /** To be called before the record is stored. */
  note(type: TypeName, record: InputRecord): void {
    const id = String(record.id);
    if (type === 'GroupeOptions' && Array.isArray(record.sousArticles))
      this.#listed.set(id, new Set(record.sousArticles.map(idOf)));
    if (type !== 'Article') return;
    const { groupeOptionsId, groupeOptions } = record;
    if (groupeOptionsId !== undefined || groupeOptions !== undefined) {
      const groupe = String(idOf(groupeOptionsId) ?? idOf(groupeOptions) ?? '').trim() || null;
      this.#memberships.set(id, { groupe, isOnlyOne: groupeOptionsId !== undefined });
    }
    const stored = Array.isArray(record.groupesOptions) ? this.realm.find('Article', id) : null;
    if (stored)
      this.#offeredBefore.set(
        id,
        stored.groupesOptions.map(({ id }) => id),
      );
  }

  run(): void {
    const { realm } = this;
    for (const groupe of realm.all('GroupeOptions')) {
      const belongs = ({ id }: Article) => {
        const membership = this.#memberships.get(id);
        if (!membership || membership.groupe === groupe.id) return true;
        return !membership.isOnlyOne && (this.#listed.get(groupe.id)?.has(id) ?? false);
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
