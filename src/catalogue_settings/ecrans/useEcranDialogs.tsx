/*
 * Draws and drives the dialogs for adding, editing and deleting a screen, and hands out the calls
 * that open them. Each of these calls first goes through guardWrite. Adding and editing share one
 * modal, steered by the edited state; deleting asks its question through the message dialog and
 * runs once that is confirmed. The caller has to draw the returned dialogs, or neither the modal
 * nor the question appears.
 */
import { type ReactNode, useState } from 'react';
import { AddEcranModal } from '../../catalogue/buttons/AddEcranModal';
import type { NomEtCouleur } from '../../catalogue/buttons/NameAndColorDialog';
import { EcranService } from '../../catalogue/EcranService';
import { useTranslation } from '../../i18n/useTranslation';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useChange } from '../../ui/useChange';
import { useMessageDialog } from '../../ui/useMessageDialog';
import type { EcranEntry } from './layoutReads';
import { layoutWrites } from './layoutWrites';

export type EcranActions = {
  add: () => void;
  edit: (ecran: EcranEntry) => void;
  remove: (ecran: EcranEntry) => void;
  /** Stores the order in which the screens are given. */
  reorder: (ecrans: readonly EcranEntry[]) => void;
};

type EcranDialogs = EcranActions & {
  /** To be drawn somewhere in the screen. */
  dialogs: ReactNode;
};

/** All that can be done with the screens themselves. */
export function useEcranDialogs(onChanged?: () => void): EcranDialogs {
  const { t } = useTranslation();
  const { guardWrite } = useCatalogGuard();
  const messages = useMessageDialog();
  const { change } = useChange(messages);
  // Null keeps the modal closed, 'new' opens it blank, and an entry opens it for that screen.
  const [edited, setEdited] = useState<EcranEntry | 'new' | null>(null);
  // Null both for a new screen and for a closed modal, so whether the modal is drawn has to depend
  // on edited instead.
  const editingEcran = edited === 'new' ? null : edited;

  async function store(typed: NomEtCouleur, { nom, couleur }: Partial<NomEtCouleur>): Promise<void> {
    // An edit passes on the second argument, whose fields may be absent; a new screen needs both
    // values and takes them from the first.
    if (editingEcran) layoutWrites.updateEcran(editingEcran.id, { nomEcran: nom, couleur });
    else await layoutWrites.createEcran(typed.nom, typed.couleur);
    // Comes after the await, so a creation that fails doesn't report a change.
    onChanged?.();
  }

  const remove = ({ id, nomEcran: name }: EcranEntry) =>
    messages.showMessage({
      title: t('settings.ecrans.dialogs.deleteScreen.title'),
      message: t('settings.ecrans.dialogs.deleteScreen.message', { name }),
      icon: 'trash-outline',
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      // Guarded a second time, because the question may stand open for a while after the first
      // check in the returned remove.
      onConfirm: () =>
        guardWrite(() =>
          change(() => EcranService.deleteEcranCascade(id), {
            onDone: onChanged,
            failure: t('settings.ecrans.errors.deleteScreen'),
            log: 'Erreur lors de la suppression:',
          }),
        ),
    });

  return {
    add: () => guardWrite(() => setEdited('new')),
    edit: (ecran) => guardWrite(() => setEdited(ecran)),
    remove: (ecran) => guardWrite(() => remove(ecran)),
    // Just the ids go on, in the order of the array: screens with ids b, a, c are placed as b, a,
    // c.
    reorder: (ecrans) =>
      guardWrite(() =>
        change(() => layoutWrites.placeEcrans(ecrans.map(({ id }) => id)), {
          failure: t('settings.familles.errors.saveFailed'),
          log: "Erreur lors de l'enregistrement de l'ordre:",
        }),
      ),
    dialogs: (
      <>
        {edited ? (
          <AddEcranModal
            editingEcran={editingEcran}
            failed={t(
              editingEcran ? 'settings.ecrans.errors.editScreen' : 'settings.ecrans.errors.addScreen',
            )}
            teller={messages}
            onConfirm={store}
            onClose={() => setEdited(null)}
          />
        ) : null}
        {messages.messageDialog}
      </>
    ),
  };
}
