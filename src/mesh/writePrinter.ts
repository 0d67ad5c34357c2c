import type { ObjectStore } from '../data/store/ObjectStore';

/** A printer as registers tell each other of it; dates are ISO 8601 texts. */
export type PrinterPayload = {
  readonly id: string;
  readonly libelle?: string | null;
  readonly modele?: string | null;
  readonly largeurCaracteres?: number | null;
  readonly typeConnexion?: string | null;
  readonly adresse?: string | null;
  readonly port?: number | null;
  readonly ownerDeviceId?: string | null;
  readonly actif?: boolean;
  readonly dateCreation?: string | null;
  readonly dateModification?: string | null;
};

/** Each register finds out itself whether it reaches a printer, and chooses the one for its own receipts. */
export function writePrinter(realm: ObjectStore, printer: PrinterPayload, now: Date): void {
  realm.createOrUpdate('Imprimante', {
    id: printer.id,
    libelle: printer.libelle || '',
    modele: printer.modele || 'EPSON',
    largeurCaracteres: printer.largeurCaracteres ?? 42,
    typeConnexion: printer.typeConnexion || 'IP',
    adresse: printer.adresse ?? null,
    port: printer.port ?? null,
    statutConnexion: 'non_testee',
    dateTestConnexion: null,
    isImprimanteCaisse: realm.find('Imprimante', printer.id)?.isImprimanteCaisse ?? false,
    ownerDeviceId: printer.ownerDeviceId ?? null,
    actif: printer.actif ?? true,
    dateCreation: printer.dateCreation ? new Date(printer.dateCreation) : now,
    // As sent: of two versions the later one counts on every register.
    dateModification: printer.dateModification ? new Date(printer.dateModification) : now,
  });
}
