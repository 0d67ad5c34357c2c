/*
 * Lists the screens on a phone, with their colour, name and number of buttons. The rows are read
 * through useRemembered, while adding, editing and removing are left to useEcranDialogs, whose
 * dialogs are drawn once beside the list. Opening a screen is left to the caller, which swaps this
 * list for the buttons of that screen.
 */
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { IconButton } from '../../ui/IconButton';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useTheme } from '../../ui/theme/useTheme';
import { AddEcranButton } from './AddEcranButton';
import { ColorMark } from './ColorMark';
import { ecransEnOrdre } from './layoutReads';
import { useEcranDialogs } from './useEcranDialogs';

/**
 * Gets the id and not the entry, so that the receiver looks the screen up again in the current
 * data.
 */
type Props = { onSelectEcran: (id: string) => void };

/** The screens of the sale screen on a phone; each leads to its buttons. */
export function EcransListMobile({ onSelectEcran }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const ecrans = useRemembered(ecransEnOrdre);
  // No callback is passed, unlike in the wide layout: no screen is selected here, so none has to
  // be chosen in place of another.
  const { add, edit, remove, dialogs } = useEcranDialogs();
  // A press on a row opens its screen, whereas its two icon buttons act on the entry without
  // leaving the list. Their labels include the name of the screen, since the icons alone would
  // sound alike in every row. The same add action serves the header and the empty list.
  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.ecrans.list.title')}
            primaryAction={{ label: t('common.add'), icon: 'add', onPress: add }}
            showCatalogLock
          />
        }
        empty={{ icon: 'desktop-outline', title: '', action: <AddEcranButton onPress={add} /> }}
      >
        {ecrans.map((ecran) => (
          <SettingsListRow
            key={ecran.id}
            leading={<ColorMark color={ecran.couleur} />}
            title={ecran.nomEcran}
            subtitle={t('settings.ecrans.list.buttons', { count: ecran.boutonsCount })}
            actions={
              <>
                <IconButton
                  icon="create-outline"
                  size={20}
                  label={labelled(t('common.edit'), ecran.nomEcran)}
                  onPress={() => edit(ecran)}
                />
                <IconButton
                  icon="trash-outline"
                  size={20}
                  color={colors.error}
                  label={labelled(t('common.delete'), ecran.nomEcran)}
                  onPress={() => remove(ecran)}
                />
              </>
            }
            onPress={() => onSelectEcran(ecran.id)}
          />
        ))}
      </SettingsListPage>
      {dialogs}
    </>
  );
}
