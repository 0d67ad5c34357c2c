import type { ComponentProps } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { type DialogVariant, type FailureProps, onSaleScreen } from '../onSaleScreen';
import { BUTTON_COLOR } from './BUTTON_COLOR';
import { NameAndColorDialog } from './NameAndColorDialog';

type Props = FailureProps & {
  onClose: () => void;
  /** Stores the screen, or what was changed of it; the dialog waits for it, and stays when it fails. */
  onConfirm: ComponentProps<typeof NameAndColorDialog>['onSave'];
  defaultColor?: string;
  /** The screen to change; a new one without it. */
  editingEcran?: { readonly nomEcran: string; readonly couleur: string } | null;
  variant?: DialogVariant;
};

/** Asks for the name and the colour of a screen. The caller draws it only while it is open. */
export function AddEcranModal(props: Props) {
  const {
    onClose,
    onConfirm,
    defaultColor = BUTTON_COLOR,
    editingEcran = null,
    variant,
    failed,
    teller,
  } = props;
  const { t } = useTranslation();
  return (
    <NameAndColorDialog
      title={t(editingEcran ? 'modals.addEcran.titleEdit' : 'modals.addEcran.titleAdd')}
      nameLabel={t('modals.addEcran.fields.nameLabel')}
      nameLength={50}
      colorLabel={t('modals.addEcran.fields.colorLabel')}
      name={editingEcran?.nomEcran ?? ''}
      color={editingEcran?.couleur || defaultColor}
      texts={{
        cancel: t('modals.addEcran.buttons.cancel'),
        save: t(editingEcran ? 'modals.addEcran.buttons.edit' : 'modals.addEcran.buttons.create'),
        failed: failed ?? t('cashier.editMode.errors.saveFailed'),
      }}
      {...onSaleScreen(variant)}
      teller={teller}
      onSave={onConfirm}
      onClose={onClose}
    />
  );
}
