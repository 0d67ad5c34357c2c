/*
 * Makes or edits one printer in a form that stays local until it is saved. The chosen model
 * decides whether the printer is built in, and a built-in one shows no connection fields and skips
 * their checks. Saving first looks for a mistake, then asks for USB permission where needed,
 * merges the form with what is stored by now, writes it and starts a connection test.
 */
import { useState } from 'react';
import { overStored } from '../../data/overStored';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { NumberField } from '../../ui/NumberField';
import { Select } from '../../ui/Select';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { useTheme } from '../../ui/theme/useTheme';
import { WIDEST_LINE } from '../lineWidthOf';
import { PRINTER_MODELS, type PrinterModel } from '../PRINTER_MODELS';
import { PrintService } from '../PrintService';
import { AddressField } from './AddressField';
import { deleteImprimante, findTwin, imprimanteLists, saveImprimante } from './imprimantes';
import {
  type ConnectionType,
  formOf,
  getDefaultLargeur,
  hasAddress,
  isBuiltIn,
  isNetworkAddress,
  NEW_PRINTER,
  PORTS,
  type PrinterForm,
  withModel,
} from './printerForm';
import type { ListedImprimante } from './serializeRealmImprimante';
import { testReach } from './testPrinter';
import { useFoundDevices } from './useFoundDevices';

type Props = {
  /** None while a new one is being made. */
  imprimante: ListedImprimante | null;
  /**
   * Null as long as the device code is not known.
   */
  deviceCode: string | null;
  onClose: () => void;
};

/**
 * The cast brings back the model names as a type, since Object.entries gives its keys as plain
 * strings.
 */
const MODELS = Object.entries(PRINTER_MODELS) as [PrinterModel, (typeof PRINTER_MODELS)[PrinterModel]][];

/**
 * The stored type, and the last part of the translation key for its name. The list shows them in
 * this order.
 */
const CONNECTIONS = [
  ['IP', 'typeNetwork'],
  ['COM', 'typeCom'],
  ['BT', 'typeBluetooth'],
  ['USB', 'typeUsb'],
] as const;

/**
 * Fields that depend on one another: choosing another type, for one, also replaces the port. They
 * are handed to overStored together when saving.
 */
const CONNECTION = ['modele', 'typeConnexion', 'adresse', 'port'] as const;

/** An iPad reaches a printer on no socket of its own. */
const ON_IOS: readonly string[] = ['IP', 'BT'];

/**
 * Values are strings for the Select, and its onChange turns them back into numbers for the port
 * field of the form. 9600 gives the value "9600" and the label "9600 bauds".
 */
const SPEEDS = [1200, 2400, 4800, 9600, 19_200, 38_400, 57_600, 115_200, 2_000_000].map((speed) => ({
  value: String(speed),
  label: speed === 2_000_000 ? '2 000 000 bauds (2M)' : `${speed} bauds`,
}));

/**
 * On iOS a COM or USB printer opens as an IP printer with no address and the usual IP port. The
 * list of types offers neither COM nor USB there, so the Select would otherwise hold a value
 * without an option.
 */
function startForm(imprimante: ListedImprimante | null): PrinterForm {
  if (!imprimante) return NEW_PRINTER;
  const form = formOf(imprimante);
  const isElsewhere = platform.os === 'ios' && ['COM', 'USB'].includes(form.typeConnexion);
  return isElsewhere ? { ...form, typeConnexion: 'IP', adresse: '', port: PORTS.IP } : form;
}

export function PrinterDialog({ imprimante, deviceCode, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The form as it was when the dialog opened. It never changes afterwards, because save needs it
  // to tell what the user altered from what was there.
  const [opened] = useState(() => startForm(imprimante));
  const [form, setForm] = useState(opened);
  // Builds on the current state rather than on the rendered form, so two changes in a row do not
  // undo each other.
  const change = (changes: Partial<PrinterForm>) => setForm((current) => ({ ...current, ...changes }));
  const { modele, typeConnexion, adresse } = form;
  const isInside = isBuiltIn(form);
  // A built-in printer passes an empty type, as no address has to be chosen for it.
  const found = useFoundDevices(isInside ? '' : typeConnexion);
  const id = imprimante?.id ?? null;

  // A new built-in printer is named after its model and the device, and this replaces a name
  // already typed: model X on device A1 gives "Interne X (A1)". A stored printer, or a device
  // without a known code, gets no such name.
  function chooseModel(model: PrinterModel): void {
    const changed = withModel(form, model);
    const isNamed = isBuiltIn(changed) && !id && deviceCode;
    setForm(isNamed ? { ...changed, libelle: `Interne ${model} (${deviceCode})` } : changed);
  }

  // Gives the text for the first mistake, or null if there is none. The address comes before its
  // format, so an empty one is reported as missing and not as invalid.
  function mistake(): string | null {
    if (!form.libelle.trim()) return t('settings.imprimantes.toasts.libelleRequired');
    if (!isInside && !hasAddress(form)) return t('settings.imprimantes.toasts.adresseRequired');
    if (!isInside && typeConnexion === 'IP' && !isNetworkAddress(adresse))
      return t('settings.imprimantes.toasts.ipInvalid');
    if (!isInside && typeConnexion === 'BT' && !PrintService.isValidBluetoothMac(adresse))
      return t('settings.imprimantes.toasts.macInvalid');
    // Looked for only when adding; an existing printer is not compared with the others.
    const twin = id ? undefined : findTwin(form, deviceCode);
    return twin ? t('printing.alreadyThere', { name: twin.libelle }) : null;
  }

  // Returns the text of what prevents the save, or null once the printer is stored.
  async function save(): Promise<string | null> {
    const found = mistake();
    if (found !== null) return found;
    // Asked after the other checks, so nobody has to grant access for a form that is refused
    // anyway. For other connections the condition ends before the request.
    if (!isInside && typeConnexion === 'USB' && !(await PrintService.requestUsbPermission(adresse)))
      return t('settings.imprimantes.toasts.usbPermissionDenied');
    // Read again at this moment, because the printer may have changed while the dialog was open. A
    // new one has a null id and finds nothing.
    const stored = imprimanteLists.imprimantes().find((listed) => listed.id === id);
    // The stored printer goes through startForm just as the opened one did. Without that, the
    // switch to IP on iOS would look like a difference between the two that somebody had made.
    const fields = overStored(form, opened, stored && startForm(stored), CONNECTION);
    // The save is awaited, because the test needs the id it returns. The test is not, so a slow
    // printer does not hold up the dialog.
    void testReach(await saveImprimante(id, fields, deviceCode));
    return null;
  }

  return (
    <RecordDialog
      title={t(`settings.imprimantes.dialog.${id ? 'titleEdit' : 'titleNew'}`)}
      width={560}
      texts={{
        save: t('settings.imprimantes.dialog.saveButton'),
        cancel: t('settings.imprimantes.dialog.cancelButton'),
        saved: t('settings.imprimantes.toasts.saveSuccess'),
        failed: t('settings.imprimantes.toasts.saveError'),
      }}
      save={save}
      deletion={
        id
          ? {
              label: t('settings.imprimantes.accessibility.delete'),
              question: {
                title: t('settings.imprimantes.confirmDelete.title'),
                message: t('settings.imprimantes.confirmDelete.message', { name: imprimante?.libelle ?? '' }),
                confirmText: t('settings.imprimantes.confirmDelete.confirmButton'),
              },
              run: () => deleteImprimante(id),
              deleted: t('settings.imprimantes.toasts.deleteSuccess'),
              failed: t('settings.imprimantes.toasts.deleteError'),
            }
          : undefined
      }
      onClose={onClose}
    >
      <TextField
        label={t('settings.imprimantes.dialog.labelLibelle')}
        placeholder={t('settings.imprimantes.dialog.placeholderLibelle')}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
        spellCheck={false}
      />
      <Select
        label={t('settings.imprimantes.dialog.labelModel')}
        placeholder={modele}
        options={MODELS.map(([value, { text: name }]) => ({
          value,
          label: t(`settings.imprimantes.dialog.models.${name}`),
        }))}
        value={modele as PrinterModel}
        onChange={chooseModel}
      />
      <Text variant="bodySmall" color={colors.textSecondary}>
        {t(`settings.imprimantes.dialog.${isInside ? 'builtInHint' : 'modelHint'}`)}
      </Text>
      <NumberField
        label={t('settings.imprimantes.dialog.labelWidth')}
        value={form.largeurCaracteres}
        onChangeValue={(largeurCaracteres) => change({ largeurCaracteres })}
        usual={getDefaultLargeur(modele)}
        max={WIDEST_LINE}
      />
      {isInside ? null : (
        <>
          <Select
            label={t('settings.imprimantes.dialog.labelConnectionType')}
            options={CONNECTIONS.filter(([value]) => platform.os !== 'ios' || ON_IOS.includes(value)).map(
              ([value, name]) => ({ value, label: t(`settings.imprimantes.card.${name}`) }),
            )}
            value={typeConnexion as ConnectionType}
            onChange={(type) => change({ typeConnexion: type, port: PORTS[type] })}
          />
          <AddressField
            typeConnexion={typeConnexion}
            adresse={adresse}
            onChange={(changed) => change({ adresse: changed })}
            {...found}
          />
          {typeConnexion === 'IP' ? (
            <NumberField
              label={t('settings.imprimantes.dialog.labelPort.ip')}
              value={form.port}
              onChangeValue={(port) => change({ port })}
              usual={PORTS.IP}
            />
          ) : null}
          {typeConnexion === 'COM' ? (
            <Select
              label={t('settings.imprimantes.dialog.labelPort.com')}
              options={SPEEDS}
              value={SPEEDS.find(({ value }) => value === String(form.port))?.value ?? String(PORTS.COM)}
              onChange={(speed) => change({ port: Number(speed) })}
            />
          ) : null}
        </>
      )}
    </RecordDialog>
  );
}
