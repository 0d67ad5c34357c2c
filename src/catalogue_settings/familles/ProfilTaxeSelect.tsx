import type { ProfilTaxe } from '../../data/records';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';

type Props = {
  profilsTaxe: readonly Pick<ProfilTaxe, 'id' | 'nom'>[];
  /** Empty for none. */
  profilTaxeId: string;
  onProfilTaxeIdChange: (id: string) => void;
};

/** The tax profile of a family. One that is gone is called unknown until another one is chosen. */
export function ProfilTaxeSelect({ profilsTaxe, profilTaxeId, onProfilTaxeIdChange }: Props) {
  const { t } = useTranslation();
  return (
    <Select
      label={t('settings.familles.dialog.form.profilTaxe')}
      placeholder={t('settings.familles.dialog.profilSelect.profilInconnu')}
      options={[
        { value: '', label: t('settings.familles.dialog.profilSelect.noProfil') },
        ...profilsTaxe.map(({ id, nom }) => ({ value: id, label: nom })),
      ]}
      value={profilTaxeId}
      onChange={onProfilTaxeIdChange}
    />
  );
}
