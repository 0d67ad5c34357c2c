import { dateOfChange } from '../../data/dates/dateOfChange';
import type { Imprimante } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { NewRecord } from '../../data/store/Stored';

export type ModeleIntegre = 'K9_LITE' | 'SUNMI';

/** What the printer inside each terminal is called; also how records from before the stable ids are found. */
export const LIBELLES_ASSISTANT: Readonly<Record<ModeleIntegre, string>> = {
  K9_LITE: 'Imprimante intégrée Quillora',
  SUNMI: 'Imprimante intégrée Sunmi',
};

const MODELES = Object.keys(LIBELLES_ASSISTANT) as ModeleIntegre[];
const PREFIX = 'printer-internal-';

const HARDWARE = {
  K9_LITE: {
    suffix: 'com',
    values: { modele: 'EPSON', typeConnexion: 'COM', adresse: '/dev/ttyS1', port: 2_000_000 },
  },
  SUNMI: {
    suffix: 'sunmi',
    values: { modele: 'SUNMI', typeConnexion: 'SUNMI', adresse: 'service_integre', port: 0 },
  },
} as const;

export function slugDeviceCode(code: string | null | undefined): string {
  return String(code ?? '')
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9-]/g, '-');
}

/** The same register always finds its printer under the same id. */
export function buildInternalPrinterId(code: string, suffix: string): string {
  const slug = slugDeviceCode(code);
  if (!slug) throw new Error("Code appareil requis pour l'identifiant d'imprimante integree");
  return `${PREFIX}${slug}-${suffix}`;
}

function stableIdOf(model: ModeleIntegre, code: string): string {
  return buildInternalPrinterId(code, HARDWARE[model].suffix);
}

/** Null for a model without a printer inside. */
export function buildImprimanteIntegree(
  model: string,
  code: string,
  date = new Date(),
): NewRecord<'Imprimante'> | null {
  if (!Object.hasOwn(HARDWARE, model)) return null;
  const known = model as ModeleIntegre;
  return {
    id: stableIdOf(known, code),
    libelle: LIBELLES_ASSISTANT[known],
    ...HARDWARE[known].values,
    largeurCaracteres: 48,
    ownerDeviceId: code,
    actif: true,
    dateCreation: date,
    dateModification: date,
  };
}

/** What the back office may take over of this register's built-in printers. */
export function collectProvisionablePrinters(printers: Iterable<Imprimante>, code: string) {
  const slug = slugDeviceCode(code);
  if (!slug) return [];
  return [...printers]
    .filter(({ id, ownerDeviceId }) => ownerDeviceId === code && id.startsWith(`${PREFIX}${slug}-`))
    .map(({ id, libelle, modele, largeurCaracteres, typeConnexion, adresse, port }) => ({
      id,
      libelle,
      modele,
      largeurCaracteres,
      typeConnexion,
      adresse: adresse ?? null,
      port: port ?? null,
    }));
}

type KnownPrinter = Pick<Imprimante, 'id' | 'libelle' | 'ownerDeviceId'>;

export type MergePlanEntry = {
  readonly model: ModeleIntegre;
  readonly stableId: string;
  readonly stableExists: boolean;
  /** The records that the stable one replaces. */
  readonly obsoleteIds: readonly string[];
};

/** Finds older records of a built-in printer: this register's, with the printer's name, but an id of their own. */
export function planDedoublonnage(
  printers: Iterable<KnownPrinter>,
  code: string,
  { idsConnusDuCatalogue = [] }: { readonly idsConnusDuCatalogue?: readonly string[] } = {},
): MergePlanEntry[] {
  if (!slugDeviceCode(code)) return [];
  const all = [...printers];
  return MODELES.flatMap((model) => {
    const stableId = stableIdOf(model, code);
    const obsoleteIds = all
      .filter(
        ({ id, libelle, ownerDeviceId }) =>
          libelle === LIBELLES_ASSISTANT[model] &&
          !id.startsWith(PREFIX) &&
          (!ownerDeviceId || ownerDeviceId === code) &&
          !idsConnusDuCatalogue.includes(id),
      )
      .map(({ id }) => id);
    if (obsoleteIds.length === 0) return [];
    return [{ model, stableId, stableExists: all.some(({ id }) => id === stableId), obsoleteIds }];
  });
}

/** Merges the older records of these models into the stable ones, all or nothing; answers how many are gone. */
export function applyDedoublonnage(
  database: ObjectStore,
  code: string,
  {
    modelesAutorises,
    idsConnusDuCatalogue,
  }: { readonly modelesAutorises: readonly string[]; readonly idsConnusDuCatalogue?: readonly string[] },
): number {
  const plan = planDedoublonnage(database.all('Imprimante'), code, { idsConnusDuCatalogue }).filter(
    ({ model }) => modelesAutorises.includes(model),
  );
  if (plan.length === 0) return 0;
  const now = new Date();
  return database.write(() => plan.reduce((count, entry) => count + merge(database, code, entry, now), 0));
}

/**
 * Hands the printers of a register that had another code before to its new one, all or nothing; answers how many. Those
 * inside the terminal have the code in their ids, too, and get a new record unless the back office's catalogue has them.
 */
export function reprendreImprimantes(
  database: ObjectStore,
  code: string,
  formerCodes: readonly string[],
  { idsConnusDuCatalogue = [] }: { readonly idsConnusDuCatalogue?: readonly string[] } = {},
): number {
  const former = formerCodes.filter((known) => known !== code);
  const own = [...database.all('Imprimante')].filter(({ ownerDeviceId }) =>
    former.includes(ownerDeviceId ?? ''),
  );
  if (own.length === 0) return 0;
  const now = new Date();
  database.write(() => {
    for (const printer of own) {
      const model = MODELES.find((known) => printer.id === stableIdOf(known, printer.ownerDeviceId!));
      if (model && !idsConnusDuCatalogue.includes(printer.id)) {
        const entry = {
          model,
          stableId: stableIdOf(model, code),
          stableExists: false,
          obsoleteIds: [printer.id],
        };
        merge(database, code, entry, now);
      } else {
        const dateModification = dateOfChange(printer.dateModification, now);
        Object.assign(printer, { ownerDeviceId: code, dateModification });
      }
    }
  });
  return own.length;
}

function merge(
  database: ObjectStore,
  code: string,
  { model, stableId, obsoleteIds }: MergePlanEntry,
  now: Date,
): number {
  const obsolete = obsoleteIds.map((id) => database.find('Imprimante', id)!);
  const { largeurCaracteres, actif } = obsolete[0]!;
  const stable =
    database.find('Imprimante', stableId) ??
    database.create('Imprimante', {
      ...buildImprimanteIntegree(model, code, now)!,
      largeurCaracteres,
      actif,
    });
  if (obsolete.some(({ isImprimanteCaisse }) => isImprimanteCaisse)) stable.isImprimanteCaisse = true;

  for (const station of database.all('CentreProduction').toArray())
    if (obsoleteIds.includes(station.imprimanteId ?? ''))
      Object.assign(station, { imprimanteId: stableId, dateModification: now });
  const chosen = database.all('Configuration').where({ cle: 'imprimante_ticket_id' }).first();
  if (chosen && obsoleteIds.includes(chosen.valeur))
    Object.assign(chosen, { valeur: stableId, dateModification: now });

  database.delete(obsolete);
  return obsolete.length;
}
