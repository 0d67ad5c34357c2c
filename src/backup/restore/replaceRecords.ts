import { initializeTipModes } from '../../data/payment_modes/seedModes';
import { RealmService } from '../../data/RealmService';
import { type TypeName, types } from '../../data/schema/schemas';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { TextError } from '../../i18n/TextError';
import { defaultAccess } from '../../operators/defaultAccess';
import { hasManager } from '../../operators/hasManager';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { EXPORT_TABLES } from '../../records/EXPORT_TABLES';
import { getTableNameFromKey } from '../../records/IMPORT_ORDER';
import { RecordImport } from '../../records/RecordImport';
import { SALES_TABLES } from '../../records/SALES_TABLES';
import { codeCaisse } from '../../tickets/codeCaisse';
import { noterRestauration, sessionsPropres } from '../../tickets/tiroir/sessions';
import type { BackupHead, BackupSource } from './BackupSource';
import { keepIdentity } from './keepIdentity';

/** Nobody can sell without these: a backup of which one brings nothing leaves the register as it was. */
const NEEDED = [
  'Configuration',
  'Utilisateur',
  'GroupeUtilisateur',
  'TVA',
  'Taxe',
  'ProfilTaxe',
  'ProfilTaxeRegle',
  'FamilleProfilTaxe',
  'Famille',
  'Article',
  'ModePaiement',
  'Ticket',
  'LigneTicket',
  'PaiementTicket',
];

const isKnown = (type: string): type is TypeName => Object.hasOwn(types, type);

export type Replacement = {
  readonly clearExisting: boolean;
  readonly tables: readonly string[] | null;
  /** The back office gave this register its code. */
  readonly isCodeKept: boolean;
};

export type Replaced = {
  readonly head: BackupHead;
  /** How many records couldn't be stored, by type; those of a newer version by the name that it gives them. */
  readonly missing: Readonly<Record<string, number>>;
};

/** Steps inside the caller's rebuild, which fail rather than leave the register without what it should have got. */
export function* replaceRecords(
  realm: ObjectStore,
  backup: BackupSource,
  { clearExisting, tables, isCodeKept }: Replacement,
): Generator<void, Replaced> {
  const wanted = EXPORT_TABLES.filter((table) => tables?.includes(table) ?? true);
  const putBack = keepIdentity(realm, isCodeKept);
  const sessions = yield* sessionsPropres(realm);
  if (clearExisting) {
    realm.deleteAll(...wanted);
    // Nobody asks for the rest of a ticket until all is there.
    realm.readLater(...wanted.filter((type) => type !== 'Ticket' && SALES_TABLES.includes(type)));
  }

  const run = new RecordImport(realm, { fillsIn: true, connectsLater: true });
  const missing: Record<string, number> = {};
  const miss = (type: string) => {
    missing[type] = (missing[type] ?? 0) + 1;
  };
  const given = new Map<string, number>();
  const head = yield* backup.read(
    (key) => {
      const type = getTableNameFromKey(key);
      return isKnown(type) ? wanted.includes(type as never) : tables === null;
    },
    (key, record) => {
      const type = getTableNameFromKey(key);
      if (!isKnown(type)) return miss(key);
      given.set(type, (given.get(type) ?? 0) + 1);
      run.add(type, record);
    },
  );
  if (given.size === 0) throw new TextError('services.backup.invalid');

  for (const { type } of yield* run.finishInSteps()) miss(type);
  const lost = [...given].find(([type, count]) => NEEDED.includes(type) && (missing[type] ?? 0) >= count);
  if (lost) {
    console.warn('Aucun enregistrement lisible dans la table', lost[0]);
    throw new TextError('services.backup.invalid');
  }

  noterRestauration(realm, codeCaisse(), sessions);
  putBack();
  initializeTipModes(RealmService);
  if (wanted.includes('Utilisateur')) {
    defaultAccess.seed(realm);
    if (!hasManager(realm)) UserInitializationService.createMinimalAdminUser();
  }
  return { head, missing };
}
