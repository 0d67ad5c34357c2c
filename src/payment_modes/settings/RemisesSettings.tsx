/*
 * Lists the discounts with what each takes off and opens RemiseDialog to make or change one. The
 * records come from paymentLists.remises, in the order of their ordre, and include those switched
 * off, which are shown as inactive but can still be opened. The search looks at the name alone.
 */
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordListPage } from '../../ui/settings/RecordListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { texteDeRemise } from '../texteDeRemise';
import { type ListedRemise, paymentLists } from './paymentLists';
import { RemiseDialog } from './RemiseDialog';

/**
 * Chooses between the two short type names; whatever isn't a percentage is called a fixed amount,
 * as texteDeRemise does with the value.
 */
const isPercentage = ({ type }: ListedRemise) => type === 'pourcentage';

/** The discounts that the cashier is offered. */
export function RemisesSettings() {
  const { t } = useTranslation();
  // The length is handed to the dialog as the place of a new discount, counted from zero: the
  // first gets 0, the second 1.
  const remises = useRemembered(paymentLists.remises);
  return (
    <RecordListPage
      title={t('settings.remises.title')}
      subtitle={t('settings.remises.subtitle')}
      records={remises}
      addLabel={t('settings.remises.addButton')}
      search={{ placeholder: t('settings.remises.searchPlaceholder'), texts: ({ libelle }) => [libelle] }}
      empty={(isSearched) => ({
        icon: 'pricetag-outline',
        title: t(`settings.remises.empty.${isSearched ? 'notFound' : 'none'}`),
      })}
      row={(remise, edit) => (
        <SettingsListRow
          title={remise.libelle}
          subtitle={t(`settings.remises.types.${isPercentage(remise) ? 'percentageShort' : 'fixedShort'}`)}
          value={texteDeRemise(remise)}
          isInactive={!remise.actif}
          inactiveLabel={t('settings.remises.status.inactive')}
          accessibilityLabel={labelled(t('settings.remises.dialog.editTitle'), remise.libelle)}
          onPress={edit}
        />
      )}
      form={(remise, close) => <RemiseDialog remise={remise} ordre={remises.length} onClose={close} />}
    />
  );
}
