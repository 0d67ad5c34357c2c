/*
 * Checks how a lookup arrives at its text and which language a device is taken to speak. Each row
 * of the first table names a language, a lookup and the expected text; the test switches the
 * shared `i18n` to that language and then runs the lookup. The rows follow the order of fallbacks:
 * current language, French, default value, the key itself.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { detectDeviceLanguage } from './detectDeviceLanguage';
import { i18n } from './i18n';
import type { Language } from './Language';
import { labelled } from './labelled';

// `i18n` is one object for all tests here, so a language left behind would change the next
// lookups.
afterEach(async () => {
  vi.unstubAllGlobals();
  await i18n.changeLanguage('fr');
});

describe('the lookup of a text', () => {
  const { t } = i18n;
  // The lookups are functions because they must run after the language has changed. A million is
  // "many" in French: no text ends in `_many` and none has the bare key, so `_other` is taken. The
  // casts let a key without a text past the types where no default value is given.
  const cases: [what: string, Language, look: () => string, expected: string][] = [
    ['the current language', 'de', () => t('common.cancel'), 'Abbrechen'],
    ['French where Italian has no text', 'it', () => t('auth.noUsers'), 'Aucun utilisateur actif trouvé'],
    ['the default value of an unknown key', 'en', () => t('no.such', 'Sinon'), 'Sinon'],
    ['an empty default value', 'en', () => t('no.such', { defaultValue: '' }), ''],
    ['the text rather than the default value', 'en', () => t('common.cancel', 'Sinon'), 'Cancel'],
    [
      'the key itself, without a suffix',
      'fr',
      () => t('no.such' as 'articles.count', { count: 2 }),
      'no.such',
    ],
    ['a key that every object has', 'fr', () => t('constructor' as 'common.ok'), 'constructor'],

    ['French 0 as singular', 'fr', () => t('users.groupRow.userCount', { count: 0 }), '0 utilisateur'],
    ['French 1.5 as singular', 'fr', () => t('users.groupRow.userCount', { count: 1.5 }), '1.5 utilisateur'],
    ['French 2 as plural', 'fr', () => t('users.groupRow.userCount', { count: 2 }), '2 utilisateurs'],
    [
      'a million, which is neither',
      'fr',
      () => t('users.groupRow.userCount', { count: 1e6 }),
      '1000000 utilisateurs',
    ],
    ['English 0 as plural', 'en', () => t('users.groupRow.userCount', { count: 0 }), '0 operators'],
    ['English 1 as singular', 'en', () => t('users.groupRow.userCount', { count: 1 }), '1 operator'],
    ['Italian 1.5 as plural', 'it', () => t('users.groupRow.userCount', { count: 1.5 }), '1.5 operatori'],
    ['the text for none', 'fr', () => t('modals.addArticle.buttons.add', { count: 0 }), 'Ajouter'],
    [
      'the bare text as singular',
      'en',
      () => t('main.dialogs.cartTransaction.message', { count: 1 }),
      'The current order has 1 item. What would you like to do?',
    ],
    [
      'the plural beside a bare text',
      'en',
      () => t('main.dialogs.cartTransaction.message', { count: 3 }),
      'The current order has 3 items. What would you like to do?',
    ],

    [
      'a value as it is',
      'fr',
      () => t('topBar.search.articleAdded', { name: 'Fish & <Chips> $& {{name}}' }),
      'Article ajouté : Fish & <Chips> $& {{name}}',
    ],
    ['a colon as French has it', 'fr', () => labelled('Table 7', '1x Rösti'), 'Table 7 : 1x Rösti'],
    ['a colon as all others have it', 'de', () => labelled('Tisch 7', '1x Rösti'), 'Tisch 7: 1x Rösti'],
    ['nothing for a missing value', 'fr', () => t('no.such', 'Table {{table}}{{constructor}}.'), 'Table .'],
  ];

  it.each(cases)('gives %s', async (_, language, look, expected) => {
    // Awaited, as the texts of a language other than French may have to be fetched first.
    await i18n.changeLanguage(language);
    expect(look()).toBe(expected);
  });
});

// The first preference decides: Spanish before German gives French, not German. The region is
// ignored, so "de-CH" is "de".
it.each<[locales: string[] | undefined, Language]>([
  [['de-CH', 'fr-CH'], 'de'],
  [['it'], 'it'],
  [['es-ES', 'de-DE'], 'fr'],
  [[], 'fr'],
  [undefined, 'fr'],
])('takes a device that prefers %j to speak "%s"', (languages, expected) => {
  // For `undefined` the whole `navigator` is missing, which is a different case from an empty
  // list.
  vi.stubGlobal('navigator', languages && { languages });
  expect(detectDeviceLanguage()).toBe(expected);
});
