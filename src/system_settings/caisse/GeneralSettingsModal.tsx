/*
 * Edits the register's code and default currency, and shows its country without letting it be
 * changed. The stored values are copied into local state at opening and written back only by the
 * save function, which returns a text to refuse or null once all is stored. Code and currency are
 * locked independently, the first by a prop and the second by the initialization service. A locked
 * field is disabled and also left out of what is written.
 */
import { useState } from 'react';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { InitializationService } from '../../data/InitializationService';
import { storeSettings } from '../../data/settings/storeSettings';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Notice } from '../../ui/Notice';
import { Select } from '../../ui/Select';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { useTheme } from '../../ui/theme/useTheme';
import { caisseReads } from './caisseReads';

type Props = {
  onClose: () => void;
  /** The back office gave the register its code. */
  codeCaisseLocked: boolean;
};

/** The register's number, under which its sales are filed, and the currency in which it counts. */
export function GeneralSettingsModal({ onClose, codeCaisseLocked }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const devises = useRemembered(caisseReads.devises);
  // React calls the getter on the first render only, so settings that change later don't replace
  // what is being typed. It is passed without its object and so has to work without "this".
  const [{ pays, code_caisse, devise_defaut }] = useState(ConfigurationManagerService.getGeneralSettings);
  // A register without a code starts with 1 in the field, which is stored if the user saves
  // without typing.
  const [code, setCode] = useState(code_caisse || '1');
  const [devise, setDevise] = useState(devise_defaut);
  // Asked at each render, just for display; saving asks again.
  const deviseLocked = InitializationService.isDeviseLocked();
  // Shows the first known currency if the chosen one isn't in the list. With an empty list this is
  // undefined, hence the optional access below.
  const shown = devises.find((known) => known.code === devise) ?? devises[0];

  // Returns the text of the first mistake, or null. The order matters: an empty text would become
  // 0 in the last check and get the wrong message.
  function mistakeInCode(): string | null {
    const typed = code.trim();
    if (!typed) return t('settings.generalSettings.errors.codeCaisseRequired');
    // The validation only says yes or no, so the pattern picks the message: "12a" is told to use
    // digits only, while a refused value made of digits alone is called too long.
    if (!ConfigurationManagerService.validateConfiguration('code_caisse', typed))
      return t(
        `settings.generalSettings.errors.${/^\d+$/.test(typed) ? 'codeCaisseTooLong' : 'codeCaisseDigitsOnly'}`,
      );
    // Orders that wait to be paid have this code: no sale would count.
    return Number(typed) === 0 ? t('settings.generalSettings.errors.codeCaisseZero') : null;
  }

  // A locked code isn't checked, since the user couldn't correct it here and would be kept from
  // saving the currency.
  function save(): string | null {
    const mistake = codeCaisseLocked ? null : mistakeInCode();
    if (mistake) return mistake;
    // Spreading an empty object leaves the key out, so a locked setting keeps its stored value and
    // isn't overwritten by the copy taken at opening.
    storeSettings({
      ...(codeCaisseLocked ? {} : { code_caisse: code.trim() }),
      // Another register's first sale may have come meanwhile.
      ...(InitializationService.isDeviseLocked() ? {} : { devise_defaut: devise }),
    });
    return null;
  }

  return (
    <RecordDialog
      isLocal
      title={t('settings.generalSettings.title')}
      width={520}
      texts={{
        saved: t('settings.generalSettings.success.saved'),
        failed: t('settings.generalSettings.errors.saveError'),
        save: t('settings.generalSettings.buttons.save'),
        cancel: t('settings.generalSettings.buttons.cancel'),
      }}
      save={save}
      onClose={onClose}
    >
      <TextField
        label={t('settings.generalSettings.fields.codeCaisse')}
        placeholder="1"
        hint={t(
          codeCaisseLocked
            ? 'settings.generalSettings.hints.codeCaisseLocked'
            : 'settings.generalSettings.hints.codeCaisseUnlocked',
        )}
        inputMode="numeric"
        spellCheck={false}
        disabled={codeCaisseLocked}
        value={code}
        onChangeText={setCode}
      />
      <TextField
        label={t('settings.generalSettings.fields.pays')}
        disabled
        value={
          pays === 'CH' || pays === 'FR'
            ? t(`settings.generalSettings.hints.paysLabel.${pays}`)
            : t('settings.generalSettings.hints.paysLabelInconnu', { code: pays })
        }
      />
      <Select
        label={t('settings.generalSettings.fields.deviseDefaut')}
        placeholder={t('settings.generalSettings.hints.selectDevise')}
        options={devises.map(({ code: value, libelle: label }) => ({ value, label }))}
        value={shown?.code}
        disabled={deviseLocked}
        onChange={setDevise}
      />
      <Text variant="bodySmall" color={colors.textSecondary}>
        {t(
          deviseLocked
            ? 'settings.generalSettings.hints.deviseLocked'
            : 'settings.generalSettings.hints.deviseInfo',
        )}
      </Text>
      <Notice text={t('settings.generalSettings.infoBox.body')} />
    </RecordDialog>
  );
}
