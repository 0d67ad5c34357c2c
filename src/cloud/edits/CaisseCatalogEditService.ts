/*
 * Turns each edit made on the sale screen into a write to the local store or a batch of operations
 * for the back office. An edit first passes isLocal, which throws when it can't be made and
 * otherwise picks the way. The local way hands the work to the catalogue services; the cloud way
 * plans operations from the local records and gives them to CatalogCloudEditGateway.push, which
 * also stores here what was confirmed. An outcome that isn't ok is returned, not thrown, so a
 * caller has to look at it.
 */
import type { ArticleFormData } from '../../catalogue/ArticleFormData';
import { ArticleService } from '../../catalogue/ArticleService';
import { BoutonEcranService, type EcranLevel } from '../../catalogue/BoutonEcranService';
import { EcranService } from '../../catalogue/EcranService';
import { newCatalogueId } from '../../catalogue/newCatalogueId';
import { normalizeArticleFormData } from '../../catalogue/normalizeArticleFormData';
import { storeNewArticle } from '../../catalogue/storeArticle';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import type { BoutonEcran, Ecran } from '../../data/records';
import { writeSurely } from '../../data/writeSurely';
import { serializeForExport } from '../../records/serializeForExport';
import { CatalogCloudEditGateway } from './CatalogCloudEditGateway';
import type { CatalogEditOperation, CatalogEditOutcome, EditedBy } from './CatalogEditOperation';

/** Written here at once, or sent to the back office first and written when it has confirmed. */
export type Voie = 'local' | 'cloud';

/** By which way, and who. */
export type Edit = {
  /**
   * Null is a real case: isLocal throws catalog_edit_unavailable for it.
   */
  readonly voie: Voie | null;
  /**
   * Goes along with a cloud batch as edited_by; the local way makes no use of it.
   */
  readonly editedBy?: EditedBy;
  /**
   * Ids by what they were given to. Whoever tries a creation again hands over the same ones: the back office may have
   * made it although its answer was lost.
   */
  readonly ids?: Map<string, string>;
};
/** One level of a screen: its top, or a folder. */
type Place = EcranLevel & { readonly couleur: string };
type Renaming = {
  readonly articleId: string;
  readonly ancienLibelle?: string | null;
  readonly nouveauLibelle?: string | null;
};

/**
 * Each edit of the catalogue from the sale screen, by either way. On the cloud way it answers with what became of it;
 * what couldn't be tried throws an error whose message is a code.
 */
export const CaisseCatalogEditService = {
  async createArticleOnLevel(
    edit: Edit & Place & { readonly formData: ArticleFormData },
  ): Promise<{ articleId: string; boutonId: string } & Partial<CatalogEditOutcome>> {
    // What is left in level still holds voie, ids and editedBy beside the place, hence placeOf
    // below.
    const { formData, ...level } = edit;
    if (isLocal(edit, level)) {
      // Article and button share one writeSurely, so that a button that can't be made leaves no
      // article without one.
      const made = await writeSurely(() => {
        const articleId = storeNewArticle(RealmService.getRealm(), formData).id;
        const [boutonId] = BoutonEcranService.createArticleButtons({
          ...placeOf(level),
          articleIds: [articleId],
        });
        return { articleId, boutonId: boutonId! };
      });
      // Told after the write has gone through, so listeners don't hear of an article that wasn't
      // stored.
      ArticleService._tellArticle('ARTICLE_CREATED', made.articleId);
      return made;
    }
    // With a map in edit.ids a second try sends the id of the first, so an article whose
    // confirmation was lost isn't made twice.
    const articleId = sameId(edit, 'article', newCatalogueId('article'));
    const dates = { dateCreation: new Date(), dateModification: null };
    const form = { ...normalizeArticleFormData(formData), ...dates, id: articleId };
    // The bar codes are set after the export and so replace what it may hold under that name; a
    // form without any sends an empty list.
    const payload = { ...serializeForExport(form, 'Article'), codesBarre: formData.codesBarre ?? [] };
    // The article isn't in the store yet, so its button is built from the id and the typed name.
    const bouton = newButton(edit, { id: articleId, libelle: formData.libelle });
    // The article stands before the button that refers to it, in one batch.
    const outcome = await send(edit, [{ entityType: 'article', id: articleId, payload }, creation(bouton)]);
    // Both ids are returned even when the outcome isn't ok; they don't prove that the records
    // exist.
    return { ...outcome, articleId, boutonId: bouton.id };
  },

  async placeExistingArticles(
    edit: Edit & Place & { readonly articleIds: readonly string[] },
  ): Promise<string[] | CatalogEditOutcome> {
    const { articleIds } = edit;
    if (isLocal(edit, edit))
      return writeSurely(() => BoutonEcranService.createArticleButtons({ ...placeOf(edit), articleIds }));
    const realm = RealmService.getReadable();
    // Ids without an article here are dropped before the places are counted, so they leave no gap
    // in the order.
    const articles = articleIds.map((id) => realm.find('Article', id)).filter((article) => article !== null);
    // The index shifts each button from the next free place: with 4 free, three articles get 4, 5
    // and 6.
    return send(
      edit,
      articles.map((article, place) => creation(newButton(edit, article, place))),
    );
  },

  /** Here all the article's buttons take its new name; there only those that carried the old one. */
  async updateArticle(
    edit: Edit & { readonly articleId: string; readonly formData: ArticleFormData },
  ): Promise<CatalogEditOutcome | undefined> {
    const { articleId, formData: typed } = edit;
    if (isLocal(edit)) {
      await ArticleService.updateArticle(articleId, typed);
      return undefined;
    }
    // Planned in a function because push calls it in its turn of the queue: a sync that was
    // waiting ahead has then been written, and its values are what the form is laid over.
    return send(edit, () => {
      const article = RealmService.getReadable().find('Article', articleId);
      // A form that has over is applied to the record as it is now; without over, or when the
      // article is gone, the form counts as typed. In the latter case push answers with a
      // conflict.
      const formData = (article && typed.over?.(article)) ?? typed;
      const form = normalizeArticleFormData(formData);
      // Fields that the form itself doesn't have are left out, so that a partial form doesn't
      // overwrite them there.
      const exported = Object.entries(serializeForExport(form, 'Article')).filter(
        ([name]) => name in formData,
      );
      // A missing list leaves the codes alone, while an empty one is sent and stands for no codes.
      const { codesBarre } = formData;
      const payload = { ...Object.fromEntries(exported), ...(codesBarre && { codesBarre }) };
      // The old name is read from the store in the same turn, not from the dialog, so buttons are
      // compared with the name they carry now.
      const renamed = CaisseCatalogEditService.planArticleButtonRenames({
        articleId,
        ancienLibelle: article?.libelle,
        nouveauLibelle: formData.libelle,
      });
      return [
        { entityType: 'article', id: articleId, payload, withVersion: true },
        ...renamed.map(({ boutonId, ...changes }) => update('bouton_ecran', boutonId, changes)),
      ];
    });
  },

  async createSubScreen(
    edit: Edit & Place & { readonly libelle: string },
  ): Promise<string | CatalogEditOutcome> {
    const { libelle } = edit;
    if (isLocal(edit, edit))
      return writeSurely(() => BoutonEcranService.createSubScreen({ ...placeOf(edit), libelle }));
    const ordre = BoutonEcranService.getNextOrdre(edit.ecranId, edit.parentId);
    const bouton = BoutonEcranService.buildSubScreenPayload({ ...placeOf(edit), libelle, ordre });
    // Only the id is replaced by the one of the first try; label, place and order are worked out
    // anew.
    return send(edit, [creation({ ...bouton, id: sameId(edit, 'folder', bouton.id) })]);
  },

  async updateButton(
    edit: Edit & { readonly boutonId: string } & Partial<Pick<BoutonEcran, 'libelleBouton' | 'couleur'>>,
  ): Promise<CatalogEditOutcome | undefined> {
    const { boutonId, libelleBouton, couleur } = edit;
    if (isLocal(edit))
      return writeHere(() => BoutonEcranService.updateButton(boutonId, { libelleBouton, couleur }));
    return send(edit, [update('bouton_ecran', boutonId, { libelleBouton, couleur })]);
  },

  async moveButton(
    edit: Edit & { readonly boutonIdA: string; readonly boutonIdB: string },
  ): Promise<CatalogEditOutcome | undefined> {
    const { boutonIdA, boutonIdB } = edit;
    if (isLocal(edit)) return writeHere(() => BoutonEcranService.swapOrdre(boutonIdA, boutonIdB));
    // planSwap throws for two buttons that can't change places, for example when one doesn't
    // exist, and does so before anything is sent.
    const planned = BoutonEcranService.planSwap(boutonIdA, boutonIdB);
    // Both new places travel in one batch, as either alone would leave the order half changed.
    return send(
      edit,
      planned.map(({ id, ordre }) => update('bouton_ecran', id, { ordre })),
    );
  },

  async deleteButton(edit: Edit & { readonly boutonId: string }): Promise<CatalogEditOutcome | undefined> {
    const { boutonId } = edit;
    if (isLocal(edit)) return writeHere(() => BoutonEcranService.deleteButtonsCascade([boutonId]));
    // The contents come before the folder itself, so no step of the batch leaves a button below a
    // deleted parent.
    const ids = [...BoutonEcranService.collectDescendantIds(boutonId), boutonId];
    return send(
      edit,
      ids.map((id) => deletion('bouton_ecran', id)),
    );
  },

  async createEcran(
    edit: Edit & Pick<Ecran, 'nomEcran' | 'couleur'>,
  ): Promise<{ ecranId: string } & Partial<CatalogEditOutcome>> {
    const { nomEcran, couleur } = edit;
    if (isLocal(edit))
      return { ecranId: await writeSurely(() => EcranService.createEcran({ nomEcran, couleur })) };
    const made = EcranService.buildEcranPayload({ nomEcran, couleur });
    // The built id is kept for a later try, if the caller has given a map.
    const ecran = { ...made, id: sameId(edit, 'screen', made.id) };
    const payload = serializeForExport(ecran, 'Ecran');
    return { ...(await send(edit, [{ entityType: 'ecran', id: ecran.id, payload }])), ecranId: ecran.id };
  },

  async updateEcran(
    edit: Edit & { readonly ecranId: string } & Partial<Pick<Ecran, 'nomEcran' | 'couleur'>>,
  ): Promise<CatalogEditOutcome | undefined> {
    const { ecranId, nomEcran, couleur } = edit;
    if (isLocal(edit)) return writeHere(() => EcranService.updateEcran(ecranId, { nomEcran, couleur }));
    return send(edit, [update('ecran', ecranId, { nomEcran, couleur })]);
  },

  async moveEcran(
    edit: Edit & { readonly ecranIdA: string; readonly ecranIdB: string },
  ): Promise<CatalogEditOutcome | undefined> {
    const { ecranIdA, ecranIdB } = edit;
    if (isLocal(edit)) return writeHere(() => EcranService.swapOrdre(ecranIdA, ecranIdB));
    const planned = EcranService.planSwap(ecranIdA, ecranIdB);
    return send(
      edit,
      planned.map(({ id, ordre }) => update('ecran', id, { ordre })),
    );
  },

  async deleteEcran(edit: Edit & { readonly ecranId: string }): Promise<CatalogEditOutcome | undefined> {
    const { ecranId } = edit;
    if (isLocal(edit)) return writeHere(() => EcranService.deleteEcranCascade(ecranId));
    // Buttons go first and the screen last, for the same reason as in deleteButton.
    const boutons = EcranService.listBoutonIds(ecranId).map((id) => deletion('bouton_ecran', id));
    return send(edit, [...boutons, deletion('ecran', ecranId)]);
  },

  /** The buttons that still carry the article's old name, with its new one. */
  planArticleButtonRenames({ articleId, ancienLibelle, nouveauLibelle }: Renaming) {
    // An article without an old name, a form without a new one, or an unchanged name renames
    // nothing.
    if (!ancienLibelle || !nouveauLibelle || ancienLibelle === nouveauLibelle) return [];
    // Labels are compared in capitals: when Café becomes Moka, buttons labelled CAFÉ turn to MOKA,
    // while one that was given the label PETIT NOIR keeps it.
    const buttons = RealmService.getReadable()
      .all('BoutonEcran')
      .where({ idArticle: articleId, libelleBouton: ancienLibelle.toUpperCase() });
    return Array.from(buttons, ({ id }) => ({ boutonId: id, libelleBouton: nouveauLibelle.toUpperCase() }));
  },
};

/** Refuses what can't be done before anything is written or sent. */
function isLocal({ voie }: Edit, level?: Pick<Place, 'ecranId'>): boolean {
  if (voie !== 'local' && voie !== 'cloud') throw new Error('catalog_edit_unavailable');
  // While the catalogue is locked, a local write is refused here rather than in each method.
  if (voie === 'local' && ConfigAuthorityService.isCatalogLocked())
    throw new Error('catalog_edit_cloud_unavailable');
  // Passed by the edits that put something on a level; an empty screen id would leave the new
  // button without a screen.
  if (level && !level.ecranId) throw new Error('catalog_edit_no_screen');
  return voie === 'local';
}

/**
 * Resolves to undefined, by which callers tell a local edit from a cloud one with its outcome.
 */
async function writeHere(work: () => void): Promise<undefined> {
  await writeSurely(work);
}

/**
 * Picks the three fields by name so that voie, editedBy and ids don't end up in a button's
 * payload.
 */
const placeOf = ({ ecranId, parentId, couleur }: Place) => ({ ecranId, parentId, couleur });

/** The id that this was given at the first try. */
function sameId({ ids }: Edit, what: string, fresh: string): string {
  // Without a map the fresh id is used and nothing is remembered. With one, the first call stores
  // its id and a later call under the same name gets that one back.
  const id = ids?.get(what) ?? fresh;
  ids?.set(what, id);
  return id;
}

/** `place` counts from the level's next free one. */
function newButton(
  edit: Edit & Place,
  article: { readonly id: string; readonly libelle: string },
  place = 0,
) {
  const ordre = BoutonEcranService.getNextOrdre(edit.ecranId, edit.parentId) + place;
  const bouton = BoutonEcranService.buildArticleButtonPayload({ ...placeOf(edit), article, ordre });
  // The article's id is part of the name, since one batch can hold buttons of several articles.
  return { ...bouton, id: sameId(edit, `button of ${article.id}`, bouton.id) };
}

/**
 * Has no withVersion: the record isn't expected here or there, so push neither looks for it nor
 * sends a version.
 */
const creation = (bouton: { readonly id: string }): CatalogEditOperation => ({
  entityType: 'bouton_ecran',
  id: bouton.id,
  payload: bouton,
});
/**
 * withVersion does two things in push: a record that is missing here makes the batch a conflict,
 * and the last known version goes along.
 */
const update = (
  entityType: CatalogEditOperation['entityType'],
  id: string,
  payload: object,
): CatalogEditOperation => ({ entityType, id, payload, withVersion: true });
/**
 * Without withVersion a deletion goes through whatever version is known, and also when the record
 * is already missing here.
 */
const deletion = (entityType: CatalogEditOperation['entityType'], id: string): CatalogEditOperation => ({
  entityType,
  id,
  deleted: true,
});

const send = ({ editedBy }: Edit, operations: Parameters<typeof CatalogCloudEditGateway.push>[0]) =>
  CatalogCloudEditGateway.push(operations, { editedBy });
