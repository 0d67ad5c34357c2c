/*
 * Edits one currency: its code, name, symbol, rate and two switches. The form starts as a copy of
 * the currency that was clicked and lives in the dialog until it is saved. Saving checks the form,
 * reads the stored currency again and hands the merged result to DeviseService. The register's own
 * currency gets special treatment, since the other rates are expressed in it.
 */
import { useState } from 'react';
import { DeviseService } from '../../data/money/DeviseService';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { readAmount } from '../../data/money/readAmount';
import { overStored } from '../../data/overStored';
import { useTranslation } from '../../i18n/useTranslation';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { decimalText } from './decimalText';
import { type ListedDevise, paymentLists } from './paymentLists';

/**
 * `devise` is the currency as it was when the dialog opened; saving compares against it.
 */
type Props = { devise: ListedDevise; onClose: () => void };

export function DeviseDialog({ devise, onClose }: Props) {
  const { t } = useTranslation();
  // The rate is held as text, so that a half-typed number such as "1." isn't rewritten under the
  // cursor.
  const [form, setForm] = useState(() => ({ ...devise, tauxChange: String(devise.tauxChange) }));
  // Builds on the current form rather than the one last rendered, so two changes in quick
  // succession don't undo each other.
  const change = (changes: Partial<typeof form>) => setForm((current) => ({ ...current, ...changes }));
  // NaN while the text can't be read as a number; the hint then shows a question mark.
  const tauxChange = readAmount(form.tauxChange);
  const active = getDeviseActive();
  // Compares the code as it was on opening, not the one being typed. Retyping the code therefore
  // doesn't unlock the rate.
  const isOwn = devise.code === active.code;
  // Some cash is always counted.
  const isOnlyCounted = isOwn && !DeviseService.countsForeign();

  // Returns the message for the first field that is wrong, or null once the currency has been
  // handed on for storing.
  function save(): string | null {
    if (!form.code.trim()) return t('settings.devisesSettings.errors.codeRequired');
    if (!form.libelle.trim()) return t('settings.devisesSettings.errors.libelleRequired');
    if (!form.symbole.trim()) return t('settings.devisesSettings.errors.symboleRequired');
    // Written as a negation so that NaN is refused along with zero and negative rates; `tauxChange
    // <= 0` would let NaN through.
    if (!(tauxChange > 0)) return t('settings.devisesSettings.errors.tauxInvalid');
    // The currency may have changed in the store while the dialog was open. overStored gets what
    // was typed, what was shown at first and what is stored now, so it can tell an edit made here
    // from a change made elsewhere.
    const stored = paymentLists.devises().find(({ id }) => id === devise.id);
    DeviseService.updateDevise(devise.id, overStored({ ...form, tauxChange }, devise, stored));
    return null;
  }

  // The last switch shows as on and can't be moved while the register's own currency is the only
  // one counted, whatever the form holds.
  return (
    <RecordDialog
      title={t('settings.devisesSettings.dialog.titleEdit')}
      width={560}
      texts={{
        save: t('settings.devisesSettings.dialog.saveBtn'),
        saved: t('settings.devisesSettings.success.saved'),
        failed: t('settings.devisesSettings.errors.saveFailed'),
      }}
      save={save}
      onClose={onClose}
    >
      <TextField
        label={t('settings.devisesSettings.dialog.fields.code')}
        placeholder={t('settings.devisesSettings.dialog.fields.codePlaceholder')}
        maxLength={3}
        spellCheck={false}
        value={form.code}
        onChangeText={(code) => change({ code })}
      />
      <TextField
        label={t('settings.devisesSettings.dialog.fields.libelle')}
        placeholder={t('settings.devisesSettings.dialog.fields.libellePlaceholder')}
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <TextField
        label={t('settings.devisesSettings.dialog.fields.symbole')}
        placeholder={t('settings.devisesSettings.dialog.fields.symbolePlaceholder')}
        spellCheck={false}
        value={form.symbole}
        onChangeText={(symbole) => change({ symbole })}
      />
      <TextField
        label={t('settings.devisesSettings.dialog.fields.tauxChange')}
        placeholder={t('settings.devisesSettings.dialog.fields.tauxChangePlaceholder')}
        inputMode="decimal"
        selectTextOnFocus
        // All other rates say what a currency is worth in this one.
        disabled={isOwn}
        value={form.tauxChange}
        onChangeText={(typed) => change({ tauxChange: decimalText(typed) })}
        hint={t('settings.devisesSettings.dialog.fields.tauxChangeDescription', {
          devise: active.symbole,
          code: devise.code || '?',
          taux: Number.isNaN(tauxChange) ? '?' : tauxChange,
        })}
      />
      <SwitchRow
        label={t('settings.devisesSettings.dialog.fields.actif')}
        value={form.actif}
        onValueChange={(actif) => change({ actif })}
      />
      <SwitchRow
        label={t('cashSession.settings.controleDevise')}
        value={isOnlyCounted || form.controleFondCaisse}
        disabled={isOnlyCounted}
        onValueChange={(controleFondCaisse) => change({ controleFondCaisse })}
      />
    </RecordDialog>
  );
}
