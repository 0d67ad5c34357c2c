import type { GroupeUtilisateur } from '../../data/records';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';

type Props = {
  groups: readonly Pick<GroupeUtilisateur, 'id' | 'nom'>[];
  value: string;
  onValueChange: (groupId: string) => void;
  isDisabled?: boolean;
};

/** The group of an operator. One that is gone shows by its id until another one is chosen. */
export function GroupeSelect({ groups, value, onValueChange, isDisabled }: Props) {
  const { t } = useTranslation();
  return (
    <Select
      label={t('users.fields.group')}
      placeholder={value}
      options={groups.map(({ id, nom }) => ({ value: id, label: nom }))}
      value={value}
      onChange={onValueChange}
      disabled={isDisabled}
    />
  );
}
