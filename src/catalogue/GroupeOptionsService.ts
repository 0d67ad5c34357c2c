/*
 * Reads and changes the option groups in the realm, along with their links to articles. Each
 * change runs inside logFailure and goes through writeSurely, and the other registers are told
 * only after that write has been awaited. Changes to a group end in tellGroupe and changes to
 * links run through changeLinks and tellLinks; both read the record again, so a message describes
 * what is stored. Two kinds of link are kept: a group's sousArticles with an article's
 * groupeOptions are the options, while an article's groupesOptions with a group's articles are the
 * groups that it offers.
 */
import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import type { Article, GroupeOptions } from '../data/records';
import type { ObjectStore, Query } from '../data/store/ObjectStore';
import { tellOthers } from '../data/tellOthers';
import { writeSurely } from '../data/writeSurely';
import { addOption } from './addOption';
import { findArticle, findGroupe } from './findRecord';
import { newCatalogueId } from './newCatalogueId';
import { withOnce, without } from './recordLists';
import { serializeArticleForSync } from './serializeArticleForSync';

/**
 * Only the name is required; fieldsOf fills in whatever else is missing.
 */
type GroupeSaisi = Pick<GroupeOptions, 'libelle'> &
  Partial<Pick<GroupeOptions, 'choixMin' | 'choixMax' | 'forcerPrix' | 'prixForce' | 'actif'>>;

/**
 * Marks a CONFIG_UPDATED message as being about an option group, both when one is stored and when
 * one is deleted.
 */
const TYPE = 'GROUPE_OPTIONS';
/**
 * toSorted gives a new array, so the order stored in the record stays as it is. The French
 * collation puts "Épices" before "Frites", where a plain comparison of character codes would put
 * it after "Z".
 */
const byName = <R extends { readonly libelle: string }>(records: readonly R[]) =>
  records.toSorted((a, b) => a.libelle.localeCompare(b.libelle, 'fr'));

/**
 * Shared by creation, update and the sync message, so that all three carry the same six fields. {
 * libelle: 'Sauces' } gives 0 and 0 for the two limits, false, null and an active group. Only an
 * explicit false switches actif off; null or a missing value leaves it on.
 */
const fieldsOf = (data: GroupeSaisi) => ({
  libelle: data.libelle,
  choixMin: data.choixMin || 0,
  choixMax: data.choixMax || 0,
  forcerPrix: data.forcerPrix ?? false,
  prixForce: data.prixForce ?? null,
  actif: data.actif !== false,
});

/** Other registers get it from the back office alone. */
function tellGroupe(id: string): GroupeOptions {
  // Must follow the write: both the message and the record that create and update return come from
  // this reading.
  const groupe = findGroupe(RealmService.getReadable(), id);
  tellOthers(
    "[GroupeOptionsService] Erreur sérialisation groupe d'options pour sync:",
    'CONFIG_UPDATED',
    () => ({
      ...fieldsOf(groupe),
      type: TYPE,
      id,
      dateCreation: groupe.dateCreation.toISOString(),
      dateModification: groupe.dateModification?.toISOString() ?? null,
    }),
  );
  return groupe;
}

/** Changes an article's links in one write, and tells of it. */
async function changeLinks(articleId: string, failure: string, work: (realm: ObjectStore) => void) {
  return logFailure(failure, async () => {
    // If this write rejects, the next line isn't reached, so other registers hear of no change
    // that failed here.
    await writeSurely(() => work(RealmService.getRealm()));
    tellLinks(articleId);
    return true as const;
  });
}

/**
 * Tells of the whole article, not just of the link that changed. libelleProduction and codesBarre
 * are taken out of the message; no method here that changes links touches either.
 */
function tellLinks(articleId: string): void {
  tellOthers('[GroupeOptionsService] Erreur sérialisation article pour sync:', 'ARTICLE_UPDATED', () => {
    const { libelleProduction, codesBarre, ...article } = serializeArticleForSync(
      findArticle(RealmService.getReadable(), articleId),
    );
    return article;
  });
}

/** The option groups, the options that each offers (its `sousArticles`), and the articles that offer a group. */
export const GroupeOptionsService = {
  /** Every group by name, read again whenever it is gone through. */
  getAllGroupesOptions(): Query<'GroupeOptions'> {
    return logFailure("❌ Erreur lors de la récupération des groupes d'options:", () =>
      RealmService.getReadable().all('GroupeOptions').sortBy('libelle'),
    );
  },

  // Null when no group has this id, so callers must be ready for that.
  getGroupeOptionsById(id: string): GroupeOptions | null {
    return logFailure("❌ Erreur lors de la récupération du groupe d'options:", () =>
      RealmService.getReadable().find('GroupeOptions', id),
    );
  },

  /** With the articles of these ids as its options, in one write; one that is gone is left out. */
  async createGroupeOptions(data: GroupeSaisi, options: readonly string[] = []): Promise<GroupeOptions> {
    return logFailure("❌ Erreur lors de la création du groupe d'options:", async () => {
      // Made before the write, since tellGroupe needs it again afterwards.
      const id = newCatalogueId('groupe');
      const linked = await writeSurely(() => {
        const realm = RealmService.getRealm();
        const groupe = realm.create('GroupeOptions', { ...fieldsOf(data), id, dateCreation: new Date() });
        // Ids without an article give null and drop out here. With options ['a', 'x'] where 'x' is
        // gone, only 'a' is linked and later told of.
        const articles = options.map((option) => realm.find('Article', option)).filter((one) => one !== null);
        // Also points the article's groupeOptions at the new group, in place of any group it
        // pointed at before.
        for (const article of articles) addOption(article, groupe);
        // Plain ids leave the write instead of records; tellLinks looks each article up again.
        return articles.map((article) => article.id);
      });
      // The group is told before the articles that refer to it.
      const groupe = tellGroupe(id);
      // forEach also passes an index and the array, which tellLinks ignores because it takes one
      // parameter.
      linked.forEach(tellLinks);
      return groupe;
    });
  },

  /** Sets all six fields: a missing one takes the value that a new group has. */
  async updateGroupeOptions(id: string, data: GroupeSaisi): Promise<GroupeOptions> {
    return logFailure("❌ Erreur lors de la mise à jour du groupe d'options:", async () => {
      const realm = RealmService.getRealm();
      // Assigning onto the found record changes it in place. Its id and dateCreation are not among
      // the assigned fields and stay as they were.
      await writeSurely(() =>
        Object.assign(findGroupe(realm, id), { ...fieldsOf(data), dateModification: new Date() }),
      );
      return tellGroupe(id);
    });
  },

  async deleteGroupeOptions(id: string): Promise<true> {
    return logFailure("❌ Erreur lors de la suppression du groupe d'options:", async () => {
      const realm = RealmService.getRealm();
      await writeSurely(() => realm.delete(findGroupe(realm, id)));
      // tellGroupe can't serve here, as it would look up the group just deleted. The message
      // therefore needs nothing but the id that the caller gave.
      tellOthers('[GroupeOptionsService] Suppression non transmise:', 'CONFIG_UPDATED', () => ({
        type: TYPE,
        id,
        deleted: true,
      }));
      return true as const;
    });
  },

  // Makes the article an option of the group. A group that it was already an option of keeps it in
  // its own list, since addOption changes only the group it is given.
  lierSousArticleAuGroupe(articleId: string, groupeId: string) {
    return changeLinks(articleId, '❌ Erreur lors de la liaison sous-article/groupe:', (realm) => {
      addOption(findArticle(realm, articleId), findGroupe(realm, groupeId));
    });
  },

  delierSousArticleDuGroupe(articleId: string, groupeId: string) {
    return changeLinks(articleId, '❌ Erreur lors du déliage sous-article/groupe:', (realm) => {
      const article = findArticle(realm, articleId);
      const groupe = findGroupe(realm, groupeId);
      // The article points at one group only, perhaps a later one. If it was added to A and then
      // to B, taking it out of A leaves its link to B alone and changes only A's list.
      if (article.groupeOptions?.id === groupeId) article.groupeOptions = null;
      groupe.sousArticles = without(groupe.sousArticles, article);
    });
  },

  /** Makes the article offer the group. */
  lierGroupeAArticle(groupeId: string, articleId: string) {
    // Both sides of the link are set in the same write, so the article's groups and the group's
    // articles change together.
    return changeLinks(articleId, '❌ Erreur lors de la liaison groupe/article:', (realm) => {
      const groupe = findGroupe(realm, groupeId);
      const article = findArticle(realm, articleId);
      article.groupesOptions = withOnce(article.groupesOptions, groupe);
      groupe.articles = withOnce(groupe.articles, article);
    });
  },

  // Undoes lierGroupeAArticle, again on both sides within one write. The group's sousArticles are
  // not touched.
  delierGroupeDArticle(groupeId: string, articleId: string) {
    return changeLinks(articleId, '❌ Erreur lors du déliage groupe/article:', (realm) => {
      const groupe = findGroupe(realm, groupeId);
      const article = findArticle(realm, articleId);
      article.groupesOptions = without(article.groupesOptions, groupe);
      groupe.articles = without(groupe.articles, article);
    });
  },

  /** Takes the article's groups in their new order. */
  reorganiserGroupesArticle(articleId: string, groupeIds: readonly string[]) {
    return changeLinks(articleId, '❌ Erreur lors de la réorganisation des groupes:', (realm) => {
      // The list is replaced, not merged: groupeIds must name every group the article is to keep
      // offering. Ids without a group are skipped, so ['b', 'x', 'a'] with 'x' gone gives b, then
      // a.
      findArticle(realm, articleId).groupesOptions = groupeIds
        .map((id) => realm.find('GroupeOptions', id))
        .filter((groupe) => groupe !== null);
    });
  },

  /** By name. */
  getGroupesOptionsByArticle(articleId: string): GroupeOptions[] {
    return logFailure("❌ Erreur lors de la récupération des groupes d'options de l'article:", () =>
      byName(findArticle(RealmService.getReadable(), articleId).groupesOptions),
    );
  },

  /** In the article's own order. */
  getGroupesByArticle(articleId: string): GroupeOptions[] {
    // Spread into a new array, so a caller that sorts or trims the result doesn't reorder the
    // article's stored list.
    return logFailure("❌ Erreur lors de la récupération des groupes de l'article:", () => [
      ...findArticle(RealmService.getReadable(), articleId).groupesOptions,
    ]);
  },

  /** By name. */
  getSousArticlesByGroupe(groupeId: string): Article[] {
    return logFailure('❌ Erreur lors de la récupération des sous-articles du groupe:', () =>
      byName(findGroupe(RealmService.getReadable(), groupeId).sousArticles),
    );
  },
};
