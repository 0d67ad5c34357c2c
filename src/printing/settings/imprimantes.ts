/*
 * Keeps the printers that are set up: lists them, saves, deletes, and notes whether one was
 * reached. A new printer gets an id made from its connection where that id is free, so that
 * registers agree on it. Creations, updates and deletions are told to others after the write; the
 * outcome of a connection test is left out of what is told.
 */
import { dateOfChange } from '../../data/dates/dateOfChange';
import { RealmService } from '../../data/RealmService';
import { remembered } from '../../data/remembered';
import { tellOthers } from '../../data/tellOthers';
import { tellPrinterDeleted } from '../../data/tellPrinterDeleted';
import { writeSurely } from '../../data/writeSurely';
import { deletedPrinters } from '../../mesh/sync/deletedPrinters';
import { buildStableImprimanteId, connectionOf, type PrinterForm } from './printerForm';
import { type ListedImprimante, serializeRealmImprimante } from './serializeRealmImprimante';

export const imprimanteLists = {
  imprimantes: remembered(['Imprimante'], (realm) =>
    realm
      .all('Imprimante')
      .sortBy('dateCreation')
      .toArray()
      .map((row) => serializeRealmImprimante(row)!),
  ),
  /** Those that a prep station may print on. */
  actives: remembered(['Imprimante'], (realm) =>
    Array.from(realm.all('Imprimante').where({ actif: true }).sortBy('libelle'), ({ id, libelle }) => ({
      id,
      libelle,
    })),
  ),
};

/** Another register drives it. */
export const isRemote = ({ ownerDeviceId }: ListedImprimante, deviceCode: string | null): boolean =>
  Boolean(ownerDeviceId && deviceCode && ownerDeviceId !== deviceCode);

/** The printer that a new one would stand beside on the same connection. */
export function findTwin(form: PrinterForm, deviceCode: string | null): ListedImprimante | undefined {
  const connection = buildStableImprimanteId(form, deviceCode);
  return imprimanteLists.imprimantes().find((printer) => {
    // The owner's code goes into the key, so serial printers of two registers are no twins.
    const owner = printer.ownerDeviceId ?? null;
    const own = buildStableImprimanteId({ ...printer, port: printer.port ?? 0 }, owner);
    // Two connections of an unknown kind are both null, which doesn't make them the same.
    return connection !== null && own === connection;
  });
}

/** Answers the id. */
export async function saveImprimante(
  id: string | null,
  form: PrinterForm,
  deviceCode: string | null,
): Promise<string> {
  const realm = RealmService.getRealm();
  const now = new Date();
  const fields = {
    libelle: form.libelle,
    modele: form.modele,
    largeurCaracteres: form.largeurCaracteres,
    ...connectionOf(form, deviceCode),
  };
  // One that has moved to another address keeps its id.
  const stable = buildStableImprimanteId(form, deviceCode);
  // The id may still belong to a printer that has since moved to another address; the new one then
  // gets a generated id.
  const isFree = stable !== null && !realm.find('Imprimante', stable);
  const saved = id ?? (isFree ? stable : RealmService.generateUUID());
  await writeSurely(() => {
    if (id === null) {
      // Made anew, it is younger than its deletion, also where that came from a clock that is ahead.
      const made = dateOfChange(new Date(deletedPrinters.timeOf(saved) ?? 0), now);
      const dates = { dateCreation: made, dateModification: made };
      realm.create('Imprimante', { id: saved, ...fields, actif: true, ...dates });
      return;
    }
    const printer = findImprimante(id);
    // The former date is read before the assignment replaces it. testReach compares this date to
    // notice that a printer changed during its test.
    Object.assign(printer, fields, { dateModification: dateOfChange(printer.dateModification, now) });
  });
  emitImprimanteEvent(id === null ? 'IMPRIMANTE_CREATED' : 'IMPRIMANTE_UPDATED', saved);
  return saved;
}

/**
 * A printer that is already gone is no error here, and its deletion is told all the same.
 */
export async function deleteImprimante(id: string): Promise<void> {
  const realm = RealmService.getRealm();
  // Read first, because the row can't be asked once it is deleted.
  const lastChanged = realm.find('Imprimante', id)?.dateModification;
  await writeSurely(() => {
    const printer = realm.find('Imprimante', id);
    if (printer) realm.delete(printer);
  });
  tellPrinterDeleted(id, lastChanged);
}

/** Stays on this register: each finds out itself whom it reaches. */
export function noteReached(id: string, isReached: boolean): void {
  // Leaves dateModification alone: a test is no change to the printer.
  const realm = RealmService.getRealm();
  realm.write(() => {
    const printer = realm.find('Imprimante', id);
    if (!printer) return;
    printer.statutConnexion = isReached ? 'connectee' : 'hors_ligne';
    printer.dateTestConnexion = new Date();
  });
}

function findImprimante(id: string) {
  const printer = RealmService.getRealm().find('Imprimante', id);
  if (!printer) throw new Error(`The printer ${id} is gone`);
  return printer;
}

function emitImprimanteEvent(type: 'IMPRIMANTE_CREATED' | 'IMPRIMANTE_UPDATED', id: string): void {
  tellOthers('[Imprimantes] Event sync non émis:', type, () => {
    const entry = serializeRealmImprimante(RealmService.getReadable().find('Imprimante', id));
    // Gone before the event was built: there is nothing to describe.
    if (!entry) return null;
    const { statutConnexion: _status, dateTestConnexion: _tested, ...shared } = entry;
    return shared;
  });
}
