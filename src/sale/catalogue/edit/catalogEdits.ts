/*
 * Pairs each possible edit with two functions: store sends it to the service, and draw lists the
 * pending changes that stand for it meanwhile. Creating an entry does neither; whoever runs the
 * edits decides when to call them. Draw works from the stored data at the moment of its call, and
 * the moves also take the places that earlier moves lead to. The ops it returns carry no opId; the
 * reducer adds that.
 */
import type { ArticleFormData } from '../../../catalogue/ArticleFormData';
import { BoutonEcranService, type EcranLevel } from '../../../catalogue/BoutonEcranService';
import { BUTTON_COLOR } from '../../../catalogue/buttons/BUTTON_COLOR';
import type { NomEtCouleur } from '../../../catalogue/buttons/NameAndColorDialog';
import type { Places } from '../../../catalogue/displayOrder';
import { EcranService } from '../../../catalogue/EcranService';
import { normalizeArticleFormData } from '../../../catalogue/normalizeArticleFormData';
import { CaisseCatalogEditService, type Edit } from '../../../cloud/edits/CaisseCatalogEditService';
import { RealmService } from '../../../data/RealmService';
import type { PendingEdit } from './CatalogEditState';

/**
 * R is what store resolves to. It stays unknown except where a caller needs the result, as with
 * the id of a new screen.
 */
export type CatalogEdit<R = unknown> = {
  /** Stores it; called in its turn. */
  readonly store: (route: Edit) => Promise<R>;
  /** What the sale shows of it until the back office has answered, given where earlier moves lead to. */
  readonly draw: (places: Places) => readonly PendingEdit[];
};

const service = CaisseCatalogEditService;

const libelleDe = (articleId: string) => RealmService.getReadable().find('Article', articleId)?.libelle ?? '';
/**
 * The level is spread last, so it must hold nothing but its ids: a field named kind or libelle in
 * it would overwrite the one above.
 */
const newTile = (level: EcranLevel, libelle: string): PendingEdit => ({
  kind: 'createTile',
  scope: 'grille',
  libelle,
  ...level,
});

/** Everything that can be edited from the sale screen. */
export const catalogEdits = {
  createArticle: (level: EcranLevel, formData: ArticleFormData): CatalogEdit => ({
    store: (route) => service.createArticleOnLevel({ ...route, ...level, formData, couleur: BUTTON_COLOR }),
    draw: () => [newTile(level, formData.libelle)],
  }),

  // Draws one tile for each id, all within one edit. An article that isn't found gets a tile with
  // an empty name.
  placeArticles: (level: EcranLevel, articleIds: readonly string[], couleur: string): CatalogEdit => ({
    store: (route) => service.placeExistingArticles({ ...route, ...level, articleIds, couleur }),
    draw: () => articleIds.map((id) => newTile(level, libelleDe(id))),
  }),

  updateArticle: (articleId: string, formData: ArticleFormData): CatalogEdit => ({
    store: (route) => service.updateArticle({ ...route, articleId, formData }),
    draw() {
      // The form's values are normalized for drawing, so the tile shows the price in its
      // normalized form, while store hands the service the form data as it is.
      const { prix, prixType } = normalizeArticleFormData(formData);
      // Buttons carry labels of their own, so a new article name reaches the tiles as button
      // patches, and only for the buttons that this plan returns. The old name is read from the
      // stored article when draw is called.
      const renamed = service.planArticleButtonRenames({
        articleId,
        ancienLibelle: libelleDe(articleId),
        nouveauLibelle: formData.libelle,
      });
      return [
        // Which of several prices counts depends on the order: the tile keeps the old one until it is stored.
        { kind: 'patchArticle', articleId, patch: { prixType, ...(prixType !== 'multiple' && { prix }) } },
        ...renamed.map(
          ({ boutonId, libelleBouton: nom }): PendingEdit => ({
            kind: 'patchBouton',
            boutonId,
            patch: { nom },
          }),
        ),
      ];
    },
  }),

  createSubScreen: (level: EcranLevel, libelle: string, couleur: string): CatalogEdit => ({
    store: (route) => service.createSubScreen({ ...route, ...level, libelle, couleur }),
    draw: () => [newTile(level, libelle)],
  }),

  // The changes may hold only a name or only a colour. They serve as the patch unaltered because
  // tiles use the same field names, whereas the service calls the name libelleBouton.
  updateButton: (boutonId: string, changes: Partial<NomEtCouleur>): CatalogEdit => ({
    store: (route) =>
      service.updateButton({ ...route, boutonId, libelleBouton: changes.nom, couleur: changes.couleur }),
    draw: () => [{ kind: 'patchBouton', boutonId, patch: changes }],
  }),

  moveButton: (boutonIdA: string, boutonIdB: string): CatalogEdit => ({
    store: (route) => service.moveButton({ ...route, boutonIdA, boutonIdB }),
    // A swap planned from stored places alone would miss moves that are still on their way.
    // Passing places lets a second move start from where the first one leads.
    draw: (places) =>
      BoutonEcranService.planSwap(boutonIdA, boutonIdB, places).map(({ id, ordre }) => ({
        kind: 'patchBouton',
        boutonId: id,
        patch: { ordre },
      })),
  }),

  // The buttons below a sub-screen are hidden along with it, so a level inside it that is open at
  // the time empties too.
  deleteButton: (boutonId: string): CatalogEdit => ({
    store: (route) => service.deleteButton({ ...route, boutonId }),
    draw: () =>
      [boutonId, ...BoutonEcranService.collectDescendantIds(boutonId)].map((id) => ({
        kind: 'deleteBouton',
        boutonId: id,
      })),
  }),

  // The only entry with a typed result: the overlay needs ecranId to select the new screen. The
  // drawn tile has no id of the store yet, only its name.
  createEcran: (nomEcran: string, couleur: string): CatalogEdit<{ readonly ecranId: string }> => ({
    store: (route) => service.createEcran({ ...route, nomEcran, couleur }),
    draw: () => [{ kind: 'createTile', scope: 'barre', libelle: nomEcran }],
  }),

  updateEcran: (ecranId: string, changes: Partial<NomEtCouleur>): CatalogEdit => ({
    store: (route) =>
      service.updateEcran({ ...route, ecranId, nomEcran: changes.nom, couleur: changes.couleur }),
    draw: () => [{ kind: 'patchEcran', ecranId, patch: changes }],
  }),

  // Works like moveButton, but on the tabs: the plan's new places become patchEcran ops, which
  // make the bar sort itself anew.
  moveEcran: (ecranIdA: string, ecranIdB: string): CatalogEdit => ({
    store: (route) => service.moveEcran({ ...route, ecranIdA, ecranIdB }),
    draw: (places) =>
      EcranService.planSwap(ecranIdA, ecranIdB, places).map(({ id, ordre }) => ({
        kind: 'patchEcran',
        ecranId: id,
        patch: { ordre },
      })),
  }),

  // Only the tab is drawn as gone; no ops are made for the buttons on the screen.
  deleteEcran: (ecranId: string): CatalogEdit => ({
    store: (route) => service.deleteEcran({ ...route, ecranId }),
    draw: () => [{ kind: 'deleteEcran', ecranId }],
  }),
};
