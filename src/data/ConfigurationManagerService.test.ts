/*
 * Tests the settings service on a register that is made anew for each test. Values go in through
 * the service or straight into the rows, and are read back both ways. That shows how a row is
 * filed, that a failed write leaves nothing behind, and that a read follows the rows at once, even
 * within a transaction.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ConfigurationManagerService } from './ConfigurationManagerService';
import { RealmService } from './RealmService';

const { getConfiguration, updateConfiguration, getHeaderConfigurations, updateHeaderConfigurations } =
  ConfigurationManagerService;

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

const rows = () => RealmService.getRealm().all('Configuration').toArray();

test('a setting has one row, whose filing stays as it was made', () => {
  expect(getConfiguration('pays')).toBeNull();
  // Empty text is a value of its own: the row now exists, so the read gives '' and no longer null.
  expect(updateConfiguration('pays', '')).toBe(true);
  expect(getConfiguration('pays')).toBe('');
  expect(updateHeaderConfigurations({ pays: 'FR', message_accueil: 'Bonjour', nom_entreprise: 'Bar' })).toBe(
    true,
  );
  // The row for pays was there already and is refilled, so three keys make three rows and not
  // four.
  expect(rows().map((row) => [row.cle, row.valeur, row.categorie, row.obligatoire])).toEqual([
    ['pays', 'FR', 'general', false],
    ['message_accueil', 'Bonjour', 'ticket', false],
    ['nom_entreprise', 'Bar', 'general', true],
  ]);
  expect(getHeaderConfigurations()).toEqual({
    nom_entreprise: 'Bar',
    adresse_entreprise: '',
    telephone_entreprise: '',
    email_entreprise: '',
    site_web_entreprise: '',
    pays: 'FR',
    numero_tva: '',
    message_accueil: 'Bonjour',
  });
});

test('the header has a greeting that the back office has set, which files it elsewhere', () => {
  updateConfiguration('message_accueil', 'Bienvenue');
  // updateConfiguration files the new row under 'general', where the group update above gave
  // 'ticket'. The header finds it all the same, since it reads by key and not by category.
  expect(rows()[0]).toMatchObject({ categorie: 'general' });
  expect(getHeaderConfigurations()).toMatchObject({ message_accueil: 'Bienvenue' });
});

test('a group is written whole or not at all', () => {
  const logged = expectConsole("Erreur lors de la mise à jour des configurations d'en-tête");
  updateConfiguration('nom_entreprise', 'Ancien');
  // The cast gets a number past the type check, so that the write fails at run time. The two good
  // values beside it must then not be kept either.
  const group = { nom_entreprise: 'Nouveau', pays: 'FR', numero_tva: 123 as unknown as string };
  expect(updateHeaderConfigurations(group)).toBe(false);
  expect(rows().map((row) => [row.cle, row.valeur])).toEqual([['nom_entreprise', 'Ancien']]);
  expect(getConfiguration('nom_entreprise')).toBe('Ancien');
  expect(logged).toHaveLength(1);
});

test('a setting is never stale: rows written directly, inside a transaction, undone, wiped', () => {
  const realm = RealmService.getRealm();
  updateConfiguration('afficheur_theme', 'light');
  const seen: unknown[] = [];
  // Listening starts after 'light' was written, so that value isn't among those seen.
  realm.all('Configuration').listen(() => seen.push(getConfiguration('afficheur_theme')));

  realm.write(() => {
    rows()[0]!.valeur = 'dark';
    expect(getConfiguration('afficheur_theme')).toBe('dark');
  });
  expect(() =>
    realm.write(() => {
      rows()[0]!.valeur = 'blue';
      expect(getConfiguration('afficheur_theme')).toBe('blue');
      throw new Error('no');
    }),
  ).toThrow('no');
  expect(getConfiguration('afficheur_theme')).toBe('dark');
  realm.write(() => realm.deleteAll('Configuration'));
  expect(getConfiguration('afficheur_theme')).toBeNull();
  // Each committed transaction adds one entry. 'blue' could be read inside the transaction that
  // threw, but it was rolled back and the listener never got it.
  expect(seen).toEqual(['dark', null]);
});
