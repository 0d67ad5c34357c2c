import { useTranslation } from '../../i18n/useTranslation';
import { type DialogVariant, type FailureProps, onSaleScreen } from '../onSaleScreen';
import { BUTTON_COLOR } from './BUTTON_COLOR';
import { NameAndColorDialog } from './NameAndColorDialog';

type Props = FailureProps & {
  onClose: () => void;
  /** Stores the folder; the dialog waits for it, and stays when it fails. */
  onConfirm: (libelle: string, couleur: string) => unknown;
  defaultColor?: string;
  variant?: DialogVariant;
};

/** Asks for the name and the colour of a new folder. The caller draws it only while it is open. */
export function AddSubEcranModal(props: Props) {
  const { onClose, onConfirm, defaultColor = BUTTON_COLOR, variant, failed, teller } = props;
  const { t } = useTranslation();
  return (
    <NameAndColorDialog
      title={t('modals.addSubEcran.title')}
      nameLabel={t('modals.addSubEcran.fields.nameLabel')}
      nameLength={50}
      colorLabel={t('modals.addSubEcran.fields.colorLabel')}
      name=""
      color={defaultColor}
      texts={{
        cancel: t('modals.addSubEcran.buttons.cancel'),
        save: t('modals.addSubEcran.buttons.create'),
        failed: failed ?? t('cashier.editMode.errors.saveFailed'),
      }}
      {...onSaleScreen(variant)}
      teller={teller}
      onSave={({ nom, couleur }) => onConfirm(nom.toUpperCase(), couleur)}
      onClose={onClose}
    />
  );
}
