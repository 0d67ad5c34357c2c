/*
 * Edits the texts about the business that receipts carry. A table of fields drives the form and a
 * second table drives the checks, both typed by the keys of the stored settings. On saving, the
 * form is first combined with what is stored by then, the country is put in its standard form, the
 * checks run in order, and only then is everything stored in one call.
 */
import { useState } from 'react';
import type { TextInputProps } from 'react-native';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { overStored } from '../../data/overStored';
import { storeSettings } from '../../data/settings/storeSettings';
import type { TextKey } from '../../i18n/TextKey';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import type { Messages } from '../../ui/useMessageDialog';

/**
 * Taken from what the getter returns, so a setting added there won't compile until it has an entry
 * in the table below.
 */
type Field = keyof ReturnType<typeof ConfigurationManagerService.getHeaderConfigurations>;

/**
 * The order of the keys is the order of the fields on screen. Object.entries widens keys to plain
 * strings, so the cast restores the type that "satisfies" has checked.
 */
const FIELDS = Object.entries({
  nom_entreprise: {},
  adresse_entreprise: { multiline: true },
  telephone_entreprise: { inputMode: 'tel' },
  // Not of the kind "email": browsers rewrite an address like info@café.fr there.
  email_entreprise: { autoCapitalize: 'none' },
  site_web_entreprise: { inputMode: 'url', autoCapitalize: 'none' },
  pays: { maxLength: 2, autoCapitalize: 'characters' },
  numero_tva: { autoCapitalize: 'characters' },
  message_accueil: { multiline: true },
} satisfies Record<Field, TextInputProps>) as [Field, TextInputProps][];

/** In the order in which they are looked at. */
const CHECKS = [
  ['nom_entreprise', 'nom_required'],
  ['pays', 'pays_invalid'],
  ['email_entreprise', 'email_invalid'],
  ['telephone_entreprise', 'phone_invalid'],
  ['numero_tva', 'tva_invalid'],
] as const satisfies readonly (readonly [Field, string])[];

type Props = { onClose: () => void; messages: Messages };

/** What receipts say of the business, and the greeting at their end. */
export function HeaderConfigurationModal({ onClose, messages }: Props) {
  const { t } = useTranslation();
  // Stays as it was at opening, and serves on saving as the base against which the form is
  // compared.
  const [opened] = useState(() => ConfigurationManagerService.getHeaderConfigurations());
  const [form, setForm] = useState(opened);

  function save(): string | null {
    // Given the form, the values at opening and those stored now, the merge can tell what was
    // typed here from what changed elsewhere meanwhile.
    const now = overStored(form, opened, ConfigurationManagerService.getHeaderConfigurations());
    // Done before the checks, so that " ch " is both checked and stored as "CH".
    const values = { ...now, pays: now.pays.trim().toUpperCase() };
    // Stops at the first refusal: if name and email are both wrong, only the name's message is
    // returned, and nothing is stored.
    const wrong = CHECKS.find(
      ([cle]) => !ConfigurationManagerService.validateConfiguration(cle, values[cle]),
    );
    if (wrong) return t(`settings.headerConfiguration.errors.${wrong[1]}`);
    storeSettings(values);
    return null;
  }

  return (
    <RecordDialog
      isLocal
      title={t('settings.headerConfiguration.title')}
      width={600}
      texts={{
        saved: t('settings.headerConfiguration.success.saved'),
        failed: t('settings.headerConfiguration.errors.save_failed'),
        save: t('settings.headerConfiguration.buttons.save'),
        cancel: t('settings.headerConfiguration.buttons.cancel'),
      }}
      teller={messages}
      save={save}
      onClose={onClose}
    >
      {FIELDS.map(([cle, input]) => (
        <TextField
          key={cle}
          {...input}
          label={t(`settings.headerConfiguration.fields.${cle}.label` satisfies TextKey)}
          placeholder={t(`settings.headerConfiguration.fields.${cle}.placeholder` satisfies TextKey)}
          hint={cle === 'numero_tva' ? t('settings.headerConfiguration.fields.numero_tva.hint') : undefined}
          spellCheck={false}
          value={form[cle]}
          onChangeText={(text) => setForm((current) => ({ ...current, [cle]: text }))}
        />
      ))}
    </RecordDialog>
  );
}
