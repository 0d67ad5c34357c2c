/*
 * Lets the user pick a family by name and hands its id to the caller, which keeps the selection.
 * The list comes from familles through useRemembered.
 */
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';
import { familles } from '../familles';

type Props = { familleId: string | null; onChange: (familleId: string) => void };

/** Chooses the family of an article among all that there are. */
export function FamilleSelect({ familleId, onChange }: Props) {
  const { t } = useTranslation();
  const choices = useRemembered(familles);
  // Without any family there is nothing to choose: the field is disabled, and its placeholder and
  // hint change to say so.
  const isEmpty = choices.length === 0;
  return (
    <Select
      label={t('ticket.components.articleModal.labelFamille')}
      placeholder={t(
        isEmpty ? 'ticket.components.articleModal.noFamille' : 'ticket.components.articleModal.selectFamille',
      )}
      hint={isEmpty ? t('ticket.components.articleModal.noFamilleHint') : undefined}
      disabled={isEmpty}
      options={choices.map(({ id, libelle }) => ({ value: id, label: libelle }))}
      value={familleId ?? undefined}
      onChange={onChange}
    />
  );
}
