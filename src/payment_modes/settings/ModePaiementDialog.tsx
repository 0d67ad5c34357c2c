/*
 * Creates a payment mode or edits an existing one, depending on whether it is given a mode. The
 * fields live in one form object, and the selects for icon and currency report back into it.
 * Changing the type also resets the icon and the currency, since both depend on it. Saving checks
 * the form, then either creates the mode or merges the edits with what is stored by now and
 * updates it.
 */
import { useState } from 'react';
import { overStored } from '../../data/overStored';
import { ICONES, LIBRARIES, TYPES } from '../../data/payment_modes/createDefaultModePaiement';
import { MODE_TYPES } from '../../data/payment_modes/MODE_TYPES';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { TitledCard } from '../../ui/TitledCard';
import { ModePaiementService } from '../ModePaiementService';
import { type ListedMode, paymentLists } from './paymentLists';
import { typeName } from './typeName';

/**
 * `ordre` is used for a new mode; an existing one brings its own place along.
 */
type Props = {
  /** None while a new one is being made. */
  mode: ListedMode | null;
  /** The place of a new one. */
  ordre: number;
  onClose: () => void;
};

/**
 * The id and the system flag can't be edited here, so they are kept out of the form and of what is
 * saved.
 */
type Form = Omit<ListedMode, 'id' | 'isSystem'>;

/**
 * The select's value for a tpeType of null.
 */
const NO_TERMINAL = '';
/**
 * Pairs of the stored value and the last part of its translation key: worldline_tim is shown with
 * the text of tpeTypes.physical.
 */
const TERMINALS = [
  [NO_TERMINAL, 'none'],
  ['taponmobile', 'tapOnMobile'],
  ['zazivedor', 'zaziveDor'],
  ['worldline_tim', 'physical'],
] as const;

/**
 * Types that aren't marked as offered are missing from the choice. A mode that already has one
 * keeps it until another is picked, and its bare type serves as the placeholder.
 */
const OFFERED = Object.entries(MODE_TYPES)
  .filter(([, { isOffered }]) => isOffered)
  .map(([type]) => type);

/**
 * The icon and library here belong to the cash type; a different starting type would need them
 * changed too.
 */
const newMode = (ordre: number): Form => ({
  libelle: '',
  type: TYPES.ESPECES,
  actif: true,
  ordre,
  icone: 'cash',
  library: 'ionicons',
  devise: null,
  tpeEnabled: false,
  tpeType: null,
});

export function ModePaiementDialog({ mode, ordre, onClose }: Props) {
  const { t } = useTranslation();
  // Runs once, when the dialog opens. A later change to the stored mode doesn't overwrite what is
  // being typed; save deals with it.
  const [form, setForm] = useState<Form>(() => {
    if (!mode) return newMode(ordre);
    const { id, isSystem, ...fields } = mode;
    return fields;
  });
  const change = (changes: Partial<Form>) => setForm((current) => ({ ...current, ...changes }));
  const isForeignCash = form.type === TYPES.ESPECES_DEVISE;

  // The usual icon of the new type replaces the current one, even if that was picked by hand. The
  // currency is dropped for types other than foreign cash: going from foreign cash in EUR to card
  // and back leaves it null, and it has to be chosen again. The terminal settings stay.
  const changeType = (type: string) =>
    change({
      type,
      icone: ICONES[type],
      library: LIBRARIES[type],
      devise: type === TYPES.ESPECES_DEVISE ? form.devise : null,
    });

  // Returns a message to show, or null when the mode was saved. A failure that isn't the user's to
  // correct is thrown instead.
  function save(): string | null {
    if (!form.libelle.trim()) return t('settings.payments.errors.labelRequired');
    // The currency is part of what tells one foreign-cash mode from another when modes are pulled,
    // so it can't be left open.
    if (isForeignCash && !form.devise) return t('settings.payments.errors.currencyRequired');
    if (!mode) {
      ModePaiementService.createModePaiement(form);
      return null;
    }
    // Read again, because a pull or another screen may have changed the mode since the dialog
    // opened.
    const stored = paymentLists.modes().find(({ id }) => id === mode.id);
    // The two lists name fields that make sense just together: a currency belongs to its type, and
    // a kind of terminal to the switch that enables it. Merged one by one, an edit made here could
    // end up beside a stored value that doesn't fit it.
    const fields = overStored(form, mode, stored, ['type', 'devise'], ['tpeEnabled', 'tpeType']);
    // False means that the mode was deleted while the dialog was open. Returning null then would
    // report it as saved.
    if (!ModePaiementService.updateModePaiement(mode.id, fields))
      throw new Error(`The payment mode ${mode.id} is gone`);
    return null;
  }

  // Switching the terminal off keeps its kind in the form, so switching it on again brings the
  // same one back; without a kind it starts with worldline_tim. The currency select appears for
  // foreign cash alone.
  return (
    <RecordDialog
      title={t(`settings.payments.${mode ? 'editTitle' : 'newTitle'}`)}
      width={560}
      texts={{
        saved: t('settings.payments.success.saved'),
        failed: t('settings.payments.errors.saveFailed'),
      }}
      save={save}
      onClose={onClose}
    >
      <TextField
        label={t('settings.payments.fields.label')}
        placeholder={t('settings.payments.fields.labelPlaceholder')}
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <Select
        label={t('settings.payments.fields.type')}
        placeholder={form.type}
        // A new mode begins as cash, and the drawer would lack each voucher.
        hint={form.type === TYPES.ESPECES ? t('settings.payments.fields.countedAsCash') : undefined}
        options={OFFERED.map((value) => ({ value, label: typeName(value, t) }))}
        value={form.type}
        onChange={changeType}
      />
      <IconePaiementSelect icone={form.icone} library={form.library} onChange={change} />
      {isForeignCash ? (
        <DevisePaiementSelect devise={form.devise} onChange={(devise) => change({ devise })} />
      ) : null}
      <TitledCard title={t('settings.payments.fields.tpeSection')}>
        <SwitchRow
          label={t('settings.payments.fields.enableTpe')}
          value={form.tpeEnabled}
          // With none chosen, its payments would count as paid while the terminal stays dark.
          onValueChange={(tpeEnabled) =>
            change(tpeEnabled ? { tpeEnabled, tpeType: form.tpeType || 'worldline_tim' } : { tpeEnabled })
          }
        />
        {form.tpeEnabled ? (
          <Select
            label={t('settings.payments.fields.tpeType')}
            placeholder={t('settings.payments.tpeTypes.none')}
            options={TERMINALS.map(([value, name]) => ({
              value,
              label: t(`settings.payments.tpeTypes.${name}`),
            }))}
            value={(form.tpeType ?? NO_TERMINAL) as (typeof TERMINALS)[number][0]}
            onChange={(kind) => change({ tpeType: kind || null })}
          />
        ) : null}
      </TitledCard>
      <SwitchRow
        label={t('settings.payments.status.enabled')}
        value={form.actif}
        onValueChange={(actif) => change({ actif })}
      />
    </RecordDialog>
  );
}

/**
 * An icon is identified by its name together with its library, so the two are passed and changed
 * as a pair.
 */
type Chosen = Pick<Form, 'icone' | 'library'>;

/**
 * Makes one text of the pair for the select, for example ionicons:::cash. Two libraries may use
 * the same name, so the name alone wouldn't do.
 */
const keyOf = ({ icone, library }: Chosen) => `${library}:::${icone}`;

/**
 * `onChange` receives an object with both fields, which is why the dialog can pass its own
 * `change` directly.
 */
function IconePaiementSelect({ onChange, ...chosen }: Chosen & { onChange: (chosen: Chosen) => void }) {
  const { t } = useTranslation();
  // Builds a new array in the form's terms on each render, so the unshift below doesn't alter the
  // shared list of icons. The objects are new each time as well, hence the comparison by key and
  // not by identity.
  const icons = ModePaiementService.getAvailableIcons().map(({ name, library, label }) => ({
    chosen: { icone: name as string, library: library as string },
    label: label as string,
  }));
  // One that isn't offered stays as it is until another one is chosen.
  if (!icons.some((icon) => keyOf(icon.chosen) === keyOf(chosen))) {
    // It has no label of its own, so the name of the icon is shown.
    icons.unshift({ chosen, label: chosen.icone });
  }
  // The options are made from the same array that onChange searches, so the key it gets back is
  // found there.
  return (
    <Select
      label={t('settings.payments.fields.icon')}
      options={icons.map(({ chosen: own, label }) => ({
        value: keyOf(own),
        label,
        icon: own.icone,
        library: own.library,
      }))}
      value={keyOf(chosen)}
      onChange={(key) => onChange(icons.find((icon) => keyOf(icon.chosen) === key)!.chosen)}
    />
  );
}

/**
 * Works with the currency's code, which is what the mode stores, and not with its id.
 */
type DeviseProps = { devise: string | null; onChange: (code: string) => void };

/**
 * Offers the foreign currencies by name and code. A stored code that is no longer among them still
 * shows, as the placeholder, and stays in the form until another one is chosen.
 */
function DevisePaiementSelect({ devise, onChange }: DeviseProps) {
  const { t } = useTranslation();
  const devises = useRemembered(paymentLists.devisesEtrangeres);
  // With nothing to choose from, the select is disabled and says why. A foreign-cash mode without
  // a currency then can't be saved, as save asks for one.
  const isEmpty = devises.length === 0;
  return (
    <Select
      label={t('settings.payments.fields.currency')}
      placeholder={devise || t(`settings.payments.fields.${isEmpty ? 'noCurrency' : 'currencyPlaceholder'}`)}
      hint={isEmpty ? t('settings.payments.errors.noCurrencyAvailable') : undefined}
      disabled={isEmpty}
      options={devises.map(({ code, libelle }) => ({ value: code, label: `${libelle} (${code})` }))}
      value={devise ?? undefined}
      onChange={onChange}
    />
  );
}
