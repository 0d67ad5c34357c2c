/*
 * Tests how an older file is brought to the present shape when a store opens it. The setup writes
 * two records in the present shape, closes the register and then bends the file with plain SQL
 * until it looks like version 20. Each test opens that file with an upgrade of its own, and
 * compares data and declarations afterwards.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { platform } from '../../platform/platform';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { MigrationService } from '../MigrationService';
import { RealmService } from '../RealmService';
import { RegisterStore } from './RegisterStore';
import type { Upgrade } from './StoreConfiguration';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  const realm = RealmService.getRealm();
  realm.write(() => {
    const famille = realm.create('Famille', { id: 'f', libelle: 'Vins', centresProduction: ['bar'] });
    realm.create('SousFamille', { id: 's', libelle: 'Rouges', famille, tvaFixe: true });
  });
  // The file is changed through a second connection, so the register must have let go of it.
  RealmService.close();
  // The same data as an older program would have left it: one column less, one of another kind, one too many.
  change(`
    DROP TABLE "Salle";
    DROP INDEX "Famille by profilTaxe";
    ALTER TABLE "Famille" DROP COLUMN "profilTaxe";
    ALTER TABLE "SousFamille" RENAME COLUMN "tvaFixe" TO "flag";
    ALTER TABLE "SousFamille" ADD COLUMN "tvaFixe" TEXT;
    UPDATE "SousFamille" SET "tvaFixe" = 'oui';
    CREATE INDEX "SousFamille by flag" ON "SousFamille" ("flag");
    CREATE TABLE "Zone" ("_n" INTEGER PRIMARY KEY);
    PRAGMA user_version = 20`);
});
afterEach(() => {
  vi.restoreAllMocks();
  return register.close();
});

function change(sql: string): void {
  const file = new Database(join(register.folder, 'register.db'));
  file.exec(sql);
  file.close();
}

/**
 * Takes the present configuration and replaces only its upgrade, so each test decides what happens
 * between the new shape and the clearing away.
 */
const open = async (upgrade: (upgrade: Upgrade) => void) => {
  const store = new RegisterStore({ ...MigrationService.getRealmConfig(), upgrade });
  await store.open();
  return store;
};
/**
 * Columns are sorted by name, because ALTER TABLE puts an added column last, where a fresh file
 * may have it elsewhere. Only name, type and NOT NULL are compared, not defaults.
 */
const declarations = (file: string) => {
  const database = new Database(join(file, 'register.db'), { readonly: true });
  const names = database.prepare(
    `SELECT "type" || ' ' || "name" || ' ' || coalesce((SELECT group_concat("name" || "type" || "notnull", ' ')
       FROM (SELECT * FROM pragma_table_info("sqlite_schema"."name") ORDER BY "name")), '')
     FROM "sqlite_schema" WHERE "name" NOT GLOB 'sqlite_*' ORDER BY 1`,
  );
  const found = names.pluck().all();
  database.close();
  return found;
};

test('an older file gets the present shape, and its upgrade sees the old values beside the new fields', async () => {
  const store = await open(({ from, realm, run }) => {
    expect(from).toBe(20);
    // The old column held text, so a new one stands in its place, filled with the default 0, which
    // reads as false.
    expect(realm.find('SousFamille', 's')!.tvaFixe).toBe(false);
    // The old value waits in `tvaFixe_before`; 'oui' = 'oui' gives 1, so the record reads as true
    // in the next line.
    run(`UPDATE "SousFamille" SET "tvaFixe" = "tvaFixe_before" = ?`, 'oui');
    expect(realm.find('SousFamille', 's')!.tvaFixe).toBe(true);
    realm.create('Salle', {
      id: 'new',
      nom: '',
      ordre: 1,
      actif: true,
      largeur: 1,
      hauteur: 1,
      dateCreation: new Date(),
    });
  });
  // `profilTaxe` is optional, so the column added for it has no default and reads as null.
  expect(store.find('Famille', 'f')).toMatchObject({
    libelle: 'Vins',
    profilTaxe: null,
    centresProduction: ['bar'],
  });
  store.close();

  // The second opening must not call the upgrade at all.
  const again = await open(() => expect.fail('the file is up to date'));
  expect(again.find('SousFamille', 's')).toMatchObject({ tvaFixe: true });
  expect(again.all('Salle').count()).toBe(1);
  again.close();
  // A file made from nothing is the measure: "Zone", "flag", its index and `tvaFixe_before` must
  // all be gone.
  const fresh = await freshRegister();
  expect(declarations(register.folder)).toEqual(declarations(fresh.folder));
  await fresh.close();
});

test('a failing upgrade leaves the file as it was', async () => {
  const before = declarations(register.folder);
  const failing = open(({ run }) => {
    // Writes before it throws, so that both data and shape have something to undo.
    run(`UPDATE "Famille" SET "libelle" = ''`);
    throw new Error('no');
  });
  await expect(failing).rejects.toThrow('no');
  expect(declarations(register.folder)).toEqual(before);
  expect((await platform.database.state()).version).toBe(20);
  // The version is still 20, so the file can be opened again, now with an upgrade that does
  // nothing.
  const store = await open(() => {});
  expect(store.find('Famille', 'f')!.libelle).toBe('Vins');
  store.close();
});
