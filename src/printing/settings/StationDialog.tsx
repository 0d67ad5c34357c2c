/*
 * Makes or edits one station in a form that stays local until it is saved. Saving requires a name
 * and a printer, then merges the form with the station as it is stored by now and writes the
 * result. The printers to choose from are the active ones; if there are none, a notice takes the
 * place of the list.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { overStored } from '../../data/overStored';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Notice } from '../../ui/Notice';
import { NumberField } from '../../ui/NumberField';
import { Select } from '../../ui/Select';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { imprimanteLists } from './imprimantes';
import { deleteStation, type ListedStation, type StationForm, saveStation, stations } from './stations';

type Props = {
  /** None while a new one is being made. */
  station: ListedStation | null;
  onClose: () => void;
};

/**
 * What a new station starts with. The printer is absent because it depends on the active ones when
 * the dialog opens.
 */
const NEW = {
  libelle: '',
  espacementEntete: 0,
  nombreTickets: 1,
  unArticleParBon: false,
  neParCumulerArticles: false,
  imprimerQuantitesSousArticles: true,
  imprimerNomCentre: true,
  imprimerDateHeure: true,
  imprimerNomVendeur: true,
  imprimerSeparateurPlats: true,
};

/**
 * The first name is the last part of the label's translation key, the second the field of the form
 * that the switch sets. As const keeps the exact field names, so form[field] is known to be one of
 * these fields. A new option needs an entry here and a starting value in NEW.
 */
const SWITCHES = [
  ['oneItemPerTicket', 'unArticleParBon'],
  ['noGroupIdenticalItems', 'neParCumulerArticles'],
  ['subItemQuantities', 'imprimerQuantitesSousArticles'],
  ['printCenterName', 'imprimerNomCentre'],
  ['printDateTime', 'imprimerDateHeure'],
  ['printSellerName', 'imprimerNomVendeur'],
  ['printDishSeparator', 'imprimerSeparateurPlats'],
] as const;

export function StationDialog({ station, onClose }: Props) {
  const { t } = useTranslation();
  const imprimantes = useRemembered(imprimanteLists.actives);
  // Runs once, on mount, so later changes to the station or the printers do not overwrite what is
  // being typed. A new station takes the first active printer; without one it gets an empty id,
  // which save refuses.
  const [form, setForm] = useState<StationForm>(() => {
    if (!station) return { ...NEW, imprimanteId: imprimantes[0]?.id ?? '' };
    // The id is split off because saveStation takes it as an argument of its own, apart from the
    // fields.
    const { id: _id, ...fields } = station;
    return fields;
  });
  // Merges into the current state, so quick changes to different fields all survive.
  const change = (changes: Partial<StationForm>) => setForm((current) => ({ ...current, ...changes }));

  // The two checks answer at once with a text, and only the write is a promise. A name made of
  // blanks alone counts as missing.
  function save(): string | null | Promise<null> {
    if (!form.libelle.trim()) return t('settings.centresProduction.errors.labelRequired');
    if (!form.imprimanteId) return t('settings.centresProduction.errors.printerRequired');
    // Read when saving and not when opening, as the station may have changed in between. It is
    // undefined for a new station.
    const stored = stations().find(({ id }) => id === station?.id);
    // The form is compared with the station as it was opened; a new one has no such record, so the
    // form stands in for it. Whatever saveStation yields is replaced by null, which means that
    // nothing went wrong, while a rejection passes on to the dialog.
    return saveStation(station?.id ?? null, overStored(form, station ?? form, stored)).then(() => null);
  }

  return (
    <RecordDialog
      title={t(`settings.centresProduction.dialog.${station ? 'editTitle' : 'newTitle'}`)}
      width={560}
      texts={{
        save: t('settings.centresProduction.dialog.save'),
        cancel: t('settings.centresProduction.dialog.cancel'),
        saved: t('settings.centresProduction.success.saved'),
        failed: t('settings.centresProduction.errors.saveFailed'),
      }}
      save={save}
      deletion={
        station
          ? {
              label: t('settings.centresProduction.accessibility.delete'),
              question: {
                title: t('settings.centresProduction.delete.title'),
                message: t('settings.imprimantes.confirmDelete.message', { name: station.libelle }),
                icon: 'trash-outline',
                confirmText: t('settings.centresProduction.delete.confirmText'),
              },
              run: () => deleteStation(station.id),
              deleted: t('settings.centresProduction.success.deleted'),
              failed: t('settings.centresProduction.errors.deleteFailed'),
            }
          : undefined
      }
      onClose={onClose}
    >
      <TextField
        label={t('settings.centresProduction.fields.label')}
        placeholder={t('settings.centresProduction.fields.labelPlaceholder')}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
        spellCheck={false}
      />
      {imprimantes.length > 0 ? (
        <Select
          label={t('settings.centresProduction.fields.printer')}
          placeholder={t('settings.centresProduction.fields.printerPlaceholder')}
          options={imprimantes.map(({ id, libelle }) => ({ value: id, label: libelle }))}
          value={form.imprimanteId}
          onChange={(imprimanteId) => change({ imprimanteId })}
        />
      ) : (
        <Notice text={t('settings.centresProduction.fields.noPrinterActive')} />
      )}
      <NumberField
        label={t('settings.centresProduction.fields.spacing')}
        value={form.espacementEntete}
        onChangeValue={(espacementEntete) => change({ espacementEntete })}
        usual={0}
        min={0}
        max={99}
      />
      <NumberField
        label={t('settings.centresProduction.fields.ticketCount')}
        value={form.nombreTickets}
        onChangeValue={(nombreTickets) => change({ nombreTickets })}
        usual={1}
        max={99}
      />
      <Text style={styles.heading}>{t('settings.centresProduction.fields.optionsSection')}</Text>
      {SWITCHES.map(([name, field]) => (
        <SwitchRow
          key={field}
          label={t(`settings.centresProduction.fields.${name}`)}
          value={form[field]}
          onValueChange={(on) => change({ [field]: on })}
        />
      ))}
    </RecordDialog>
  );
}

const styles = StyleSheet.create({ heading: { fontWeight: '600' } });
