/*
 * Turns the one request that the edit mode holds at a time into either a dialog or an edit made
 * straight away. The request arrives through the shared state of useCatalogEditMode. Kinds that
 * need input are rendered as a dialog, while the two swap kinds render nothing and are carried out
 * by an effect. Either way the change goes through the same edits object, built from a
 * catalogEdits entry. A request ends with CLEAR_REQUEST, or with START_MOVE when a screen's menu
 * begins a move.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { ArticleModal } from '../../../catalogue/article_form/ArticleModal';
import type { EcranLevel } from '../../../catalogue/BoutonEcranService';
import { AddArticleModal } from '../../../catalogue/buttons/AddArticleModal';
import {
  type AddButtonChoice,
  AddButtonChoiceDialog,
} from '../../../catalogue/buttons/AddButtonChoiceDialog';
import { AddEcranModal } from '../../../catalogue/buttons/AddEcranModal';
import { AddSubEcranModal } from '../../../catalogue/buttons/AddSubEcranModal';
import { EditButtonModal } from '../../../catalogue/buttons/EditButtonModal';
import type { NomEtCouleur } from '../../../catalogue/buttons/NameAndColorDialog';
import { EcranService } from '../../../catalogue/EcranService';
import { useTranslation } from '../../../i18n/useTranslation';
import { useStableActions } from '../../../ui/useStableActions';
import { ButtonMenu } from './ButtonMenu';
import type { CatalogEditRequest } from './CatalogEditState';
import { catalogEdits } from './catalogEdits';
import { EditedArticle } from './EditedArticle';
import { useCatalogEditAccess } from './useCatalogEditAccess';
import { useCatalogEditMode } from './useCatalogEditMode';
import { useCatalogEdits } from './useCatalogEdits';

type Props = { onEcranSelect: (ecranId: string) => void };

/** Answers what the gestures of the edit mode ask for: with an edit, or with the dialog of one. */
export function CatalogEditOverlay({ onEcranSelect }: Props) {
  const { state, dispatch } = useCatalogEditMode();
  const { request } = state;
  const edits = useCatalogEdits();
  // A dialog that was left while it waited ends later: by then another one may be open.
  const close = () => dispatch({ type: 'CLEAR_REQUEST', request });

  // The wait in createEcran outlasts the render that started it, so the check in showNew has to
  // see the request of now. Tested against the request of the confirming render, it would be true
  // every time.
  const { showNew } = useStableActions({
    /** A new screen wants to be filled. Whoever left its dialog while it waited works on another one by now. */
    showNew(ecranId: string): void {
      if (request?.kind === 'addEcran') onEcranSelect(ecranId);
    },
  });
  async function createEcran({ nom, couleur }: NomEtCouleur): Promise<void> {
    const made = await edits.edit(catalogEdits.createEcran(nom, couleur));
    // Without a result there is no id to go to, so the selected screen stays as it is.
    if (made) showNew(made.ecranId);
  }

  // An effect event sees the latest edits without being a dependency of the effect. Were edits
  // listed there, a new edits object could start the effect again for the same request.
  const swap = useEffectEvent((asked: CatalogEditRequest) => {
    if (asked.kind === 'swap') edits.editAtOnce(catalogEdits.moveButton(asked.boutonIdA, asked.boutonIdB));
    if (asked.kind === 'swapEcran') edits.editAtOnce(catalogEdits.moveEcran(asked.ecranIdA, asked.ecranIdB));
  });
  useEffect(() => {
    if (request?.kind !== 'swap' && request?.kind !== 'swapEcran') return;
    // Cleared before the edit starts, so that the request is taken once and the next swap arrives
    // as a fresh one. The edit still knows its ids, because the request is handed over as an
    // argument and not read from the state again.
    dispatch({ type: 'CLEAR_REQUEST', request });
    swap(request);
  }, [request, dispatch]);

  // No request gives undefined here and ends in the default branch. So do the swap kinds, which
  // the effect above deals with.
  switch (request?.kind) {
    case 'add':
      return <AddDialogs level={request} edits={edits} onClose={close} />;
    case 'addEcran':
      return <AddEcranModal variant="caisse" onConfirm={createEcran} onClose={close} />;
    case 'editArticle':
      // EditedArticle looks its article up only when it mounts. The key makes it mount anew for
      // another id; without it the dialog would keep the former article while saving under the new
      // id.
      return (
        <EditedArticle key={request.articleId} articleId={request.articleId} edits={edits} onClose={close} />
      );
    case 'buttonMenu':
      return <ButtonMenu button={request.button} edits={edits} onClose={close} />;
    case 'ecranMenu':
      return <EcranMenu ecran={request.ecran} edits={edits} onClose={close} />;
    default:
      return null;
  }
}

type AddProps = { level: EcranLevel; edits: ReturnType<typeof useCatalogEdits>; onClose: () => void };

/** What is to be added on a level, and then its own dialog. */
function AddDialogs({ level: { ecranId, parentId }, edits, onClose }: AddProps) {
  const { canCreate } = useCatalogEditAccess();
  // Null means that the choice is still open. The step lives only as long as this component, so
  // closing the dialogs and asking again starts with the choice.
  const [step, setStep] = useState<AddButtonChoice | null>(null);
  // Rebuilt from its two fields on purpose: what comes in is the whole request, including its kind
  // 'add'. The catalogEdits entries spread the level over the tile they draw, so a kind left in it
  // would replace 'createTile' and the tile would not be drawn.
  const level = { ecranId, parentId };
  switch (step) {
    case 'createArticle':
      return (
        <ArticleModal
          variant="caisse"
          editingArticle={null}
          onSave={(formData) => edits.edit(catalogEdits.createArticle(level, formData))}
          onClose={onClose}
        />
      );
    case 'chooseArticles':
      return (
        <AddArticleModal
          variant="caisse"
          selectedEcran={{ id: ecranId }}
          onConfirm={(ids, couleur) => edits.edit(catalogEdits.placeArticles(level, ids, couleur))}
          onClose={onClose}
        />
      );
    case 'newSubScreen':
      return (
        <AddSubEcranModal
          variant="caisse"
          onConfirm={(libelle, couleur) => edits.edit(catalogEdits.createSubScreen(level, libelle, couleur))}
          onClose={onClose}
        />
      );
    case null:
      return <AddButtonChoiceDialog canCreate={canCreate} onChoose={setStep} onClose={onClose} />;
  }
}

type EcranMenuProps = {
  /**
   * The intersection picks the 'ecranMenu' member out of the request union, so this type follows
   * any change made to the request.
   */
  ecran: (CatalogEditRequest & { kind: 'ecranMenu' })['ecran'];
  edits: ReturnType<typeof useCatalogEdits>;
  onClose: () => void;
};

/** All that can be done with a screen. */
function EcranMenu({ ecran: { id, nom: name, couleur }, edits, onClose }: EcranMenuProps) {
  const { t } = useTranslation();
  // START_MOVE also empties the request, so starting a move takes this menu away without a call of
  // onClose.
  const { dispatch } = useCatalogEditMode();
  // Counted on each render from the stored buttons. It only chooses the wording of the question: 0
  // gets the message for an empty screen, 3 the one that names the number.
  const count = EcranService.countBoutons(id);
  return (
    <EditButtonModal
      variant="caisse"
      selectedButton={{ libelle: name, couleur }}
      onSave={(changes) => edits.editAtOnce(catalogEdits.updateEcran(id, changes))}
      deletion={{
        question: {
          title: t('cashier.editMode.deleteEcranTitle'),
          message:
            count === 0
              ? t('cashier.editMode.deleteEcranEmptyMessage', { name })
              : t('cashier.editMode.deleteEcranMessage', { name, count }),
        },
        run: () => edits.editAtOnce(catalogEdits.deleteEcran(id)),
      }}
      onMove={() => dispatch({ type: 'START_MOVE', source: { kind: 'ecran', ecranId: id } })}
      onClose={onClose}
    />
  );
}
