import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import type { Article } from '../data/records';
import type { Query } from '../data/store/ObjectStore';
import { tellOthers } from '../data/tellOthers';
import { writeSurely } from '../data/writeSurely';
import type { ArticleFormData } from './ArticleFormData';
import { findArticle } from './findRecord';
import { normalizeArticleFormData } from './normalizeArticleFormData';
import { articleVendu, supprimerOuDesactiverArticle } from './SuppressionArticle';
import { serializeArticleForSync } from './serializeArticleForSync';
import { storeArticle, storeNewArticle } from './storeArticle';

type Removal = {
  /** An article that was sold, or that a ticket on hold holds, is only switched off. */
  readonly action: 'deactivated' | 'deleted';
  readonly articleId: string;
  readonly removedButtons: number;
  readonly hasBeenSold: boolean;
};

/** Tells of a stored article, and gives it as it stands. Other registers get it from the back office alone. */
function tellArticle(type: 'ARTICLE_CREATED' | 'ARTICLE_UPDATED', id: string): Article {
  const article = findArticle(RealmService.getReadable(), id);
  tellOthers('[ArticleService] Erreur sérialisation article pour sync:', type, () =>
    serializeArticleForSync(article),
  );
  return article;
}

const tellDeleted = (id: string) =>
  tellOthers('[ArticleService] Suppression non transmise:', 'ARTICLE_DELETED', () => ({ id }));

/**
 * The articles of the register. Each write is a transaction of its own; whoever writes more together takes
 * `storeNewArticle` and `storeArticle` and then calls `_tellArticle`.
 */
export const ArticleService = {
  normalizeArticleFormData,
  _tellArticle: tellArticle,

  async createArticle(formData: ArticleFormData): Promise<Article> {
    return logFailure("❌ Erreur lors de la création de l'article:", async () => {
      const id = await writeSurely(() => storeNewArticle(RealmService.getRealm(), formData).id);
      return tellArticle('ARTICLE_CREATED', id);
    });
  },

  /** Writes what the form carries; what it lacks stays as stored. */
  async updateArticle(id: string, formData: ArticleFormData): Promise<Article> {
    return logFailure("❌ Erreur lors de la mise à jour de l'article:", async () => {
      await writeSurely(() => storeArticle(RealmService.getRealm(), id, formData));
      return tellArticle('ARTICLE_UPDATED', id);
    });
  },

  /** Deletes it whatever holds it, so that the lines of old tickets lose its name: see `removeArticleSafely`. */
  async deleteArticle(id: string): Promise<true> {
    return logFailure("❌ Erreur lors de la suppression de l'article:", async () => {
      const realm = RealmService.getRealm();
      await writeSurely(() => realm.delete(findArticle(realm, id)));
      tellDeleted(id);
      return true as const;
    });
  },

  /** Takes an article out of the catalogue and off every screen, and deletes it if no ticket needs it. */
  async removeArticleSafely(articleId: string): Promise<Removal> {
    return logFailure("❌ Erreur lors de la suppression intelligente de l'article:", async () => {
      const realm = RealmService.getRealm();
      const removal = await writeSurely((): Removal => {
        const article = findArticle(realm, articleId);
        const hasBeenSold = articleVendu(realm, articleId);
        const boutons = realm.all('BoutonEcran').where({ idArticle: articleId }).toArray();
        const children = realm.all('Article').where({ articleParent: article }).toArray();
        realm.delete(boutons);
        const action = supprimerOuDesactiverArticle(realm, article);
        if (action === 'deleted') for (const child of children) child.dateModification = new Date();
        return { action, articleId, removedButtons: boutons.length, hasBeenSold };
      });
      if (removal.action === 'deactivated') tellArticle('ARTICLE_UPDATED', articleId);
      else tellDeleted(articleId);
      return removal;
    });
  },

  /** What can be chosen as an option, by name. */
  getSousArticlesLeger() {
    return logFailure('❌ Erreur lors de la récupération des sous-articles:', () =>
      RealmService.getReadable()
        .all('Article')
        .where({ typeArticle: 'sous_article' })
        .sortBy('libelle')
        .toArray()
        .map(({ id, libelle, prix, actif, famille }) => ({
          id,
          libelle,
          prix,
          actif,
          familleLibelle: famille?.libelle ?? null,
        })),
    );
  },

  /** Every article by name, read again whenever it is gone through. */
  getAllArticles(): Query<'Article'> {
    return logFailure('❌ Erreur lors de la récupération des articles:', () =>
      RealmService.getReadable().all('Article').sortBy('libelle'),
    );
  },

  getArticleById(id: string): Article | null {
    return logFailure("❌ Erreur lors de la récupération de l'article:", () =>
      RealmService.getReadable().find('Article', id),
    );
  },
};
