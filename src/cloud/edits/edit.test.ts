/*
 * Runs the edit service and its gateway against a fake back office and a real local store. Before
 * each test a paired register gets one article with two buttons, known versions for the article
 * and the first button, and a locked catalogue, so that edits take the cloud way unless a test
 * unlocks it. The tests then compare three things: what the office heard, what the edit returned
 * or threw, and what the register holds afterwards. A fault set with running.office.fail meets the
 * next push and is used up by it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { openArticleForm, toArticleFormData } from '../../catalogue/article_form/articleForm';
import { BoutonEcranService } from '../../catalogue/BoutonEcranService';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { inCatalogueQueue } from '../catalogueQueue';
import { SEEDING_OPEN } from '../client/deviceState';
import { switchByProfile } from '../profile/profileFlags';
import { SorvakCloudService } from '../SorvakCloudService';
import { CaisseCatalogEditService } from './CaisseCatalogEditService';
import { CatalogCloudEditGateway } from './CatalogCloudEditGateway';

// Warnings that the cases below bring about: the first prefix comes from applyAll for a row that
// couldn't be stored, the last from push when a request fails.
expectConsole(
  '[CatalogCloudEditGateway] application locale article:a1',
  'Éléments non importés',
  '[CatalogCloudEditGateway] push',
);

const editedBy = { userId: 'u1', userName: 'Dupont' };
const cloud = { voie: 'cloud', editedBy } as const;
const PUSH = 'POST catalog/push';
/**
 * A date as version, where the article has a number, so that both kinds of expectation are
 * covered.
 */
const BUTTON_VERSION = '2025-03-01T10:00:00.000Z';

let running: Awaited<ReturnType<typeof pairedRegister>>;
beforeEach(async () => {
  running = await pairedRegister();
  const realm = RealmService.getRealm();
  addArticle('a1', 3.5, 'unique');
  realm.write(() => {
    realm.create('Famille', { id: 'f1', libelle: 'Boissons' });
    Object.assign(realm.find('Article', 'a1')!, {
      libelle: 'CAFE',
      codesBarre: ['761'],
      typeArticle: 'normal',
    });
    // One button carries the article's name and one a label of its own; a renaming of the article
    // may touch just the first.
    for (const [id, libelleBouton] of [
      ['b1', 'CAFE'],
      ['b2', 'PETIT NOIR'],
    ] as const) {
      const place = { ecranId: 'e1', couleur: '#fff', ordre: 0 };
      // Built with an empty name, as the label is set by hand when the record is created.
      const bouton = BoutonEcranService.buildArticleButtonPayload({
        ...place,
        article: { id: 'a1', libelle: '' },
      });
      realm.create('BoutonEcran', { ...bouton, id, libelleBouton });
    }
  });
  // b2 is left out on purpose: it is the record that the house doesn't know.
  await SorvakCloudService.setCatalogVersions({ 'article:a1': 7, 'bouton_ecran:b1': BUTTON_VERSION });
  // With this lock the local way throws, so tests of that way have to lift it first.
  ConfigAuthorityService.setCatalogLocked(true);
});
afterEach(async () => {
  // Brings back createArticleButtons, which the last test replaces for one call.
  vi.restoreAllMocks();
  ConfigAuthorityService.setCatalogLocked(false);
  await running.close();
});

const article = (id = 'a1') => RealmService.getRealm().find('Article', id);
const labels = () =>
  [...RealmService.getRealm().all('BoutonEcran')].map(({ libelleBouton }) => libelleBouton);

/**
 * Prices are given as typed, so 4.50 has to arrive as the number 4.5 and an empty field as null.
 * There is no over, so updateArticle takes the form as it stands.
 */
function form(libelle: string, prix: string) {
  const prices = { prix, prixSurPlace: '', prixEmporte: '', prixType: 'unique' };
  // The form holds the family as a record, while the payload is expected to hold its id f1.
  const famille = RealmService.getRealm().find('Famille', 'f1');
  const kind = { typeArticle: 'normal', articleParent: null, famille, actif: true };
  return { libelle, ...prices, ...kind, codesBarre: ['761'], libelleProduction: '', groupesOptions: [] };
}

test('an edit on the cloud way is sent with what is known, and written as far as it was confirmed', async () => {
  const payload = {
    libelle: 'CAFÉ CRÈME',
    prix: 4.5,
    prixType: 'unique',
    typeArticle: 'normal',
    famille: 'f1',
  };
  // The confirmed record has a creation date that wasn't sent, and version 8 in place of 7.
  const data = {
    id: 'a1',
    payload: { ...payload, actif: true, dateCreation: '2025-01-01T00:00:00Z' },
    version: 8,
  };
  // One yes and one conflict in the same answer, to see that the batch is stored by halves.
  const doesAndSays = {
    results: [
      { entityType: 'article', id: 'a1', ok: true, data },
      { entityType: 'bouton_ecran', id: 'b1', conflict: true, error: 'plus récent' },
    ],
  };
  running.office.fail(PUSH, { says: doesAndSays });
  const edit = { ...cloud, articleId: 'a1', formData: form('CAFÉ CRÈME', '4.50') };
  const outcome = await CaisseCatalogEditService.updateArticle(edit);

  // b2 is missing from the operations because its label differs from the old name CAFE. The
  // article goes with its number as expected_version, b1 with its date as expected_updated_at.
  expect(running.office.heard.at(-1)!.body).toEqual({
    operations: [
      {
        entityType: 'article',
        id: 'a1',
        payload: {
          ...payload,
          ...{ prixSurPlace: null, prixEmporte: null, articleParent: null, actif: true },
          ...{ codesBarre: ['761'], libelleProduction: null, groupesOptions: [] },
        },
        expected_version: 7,
      },
      {
        entityType: 'bouton_ecran',
        id: 'b1',
        payload: { libelleBouton: 'CAFÉ CRÈME' },
        expected_updated_at: BUTTON_VERSION,
      },
    ],
    edit_mode: true,
    edited_by: editedBy,
  });
  // The conflict isn't repeated among the errors, yet it is enough to make ok false.
  expect(outcome).toMatchObject({ ok: false, conflicts: [{ id: 'b1' }], errors: [] });
  expect(article()).toMatchObject({ libelle: 'CAFÉ CRÈME', prix: 4.5 });
  // b1 keeps its old label although the article already has the new name: a label in conflict
  // isn't written.
  expect(labels()).toEqual(['CAFE', 'PETIT NOIR']);
  // The article moves to version 8, and b1 stays at the version this register really has.
  expect(await SorvakCloudService.getCatalogVersions()).toMatchObject({
    'article:a1': 8,
    'bouton_ecran:b1': BUTTON_VERSION,
  });
});

test.each(['local', 'cloud'] as const)(
  'what a sync has brought since the dialog was opened stays, on the %s way',
  async (voie) => {
    const realm = RealmService.getRealm();
    realm.write(() => realm.createOrUpdate('Article', { id: 'a1', famille: realm.find('Famille', 'f1') }));
    // The form is opened before the sync writes, so opened holds the old price 3.5 and the code
    // 761.
    const opened = openArticleForm(article());
    // Compared with opened, three things were changed: the name, the takeaway price and the code,
    // 761 to 763.
    const formData = toArticleFormData(
      { ...opened, libelle: 'MOKA', prixEmporte: '3', codesBarre: ['763'] },
      opened,
      [],
    );
    // Without this, isLocal would throw for the local way.
    if (voie === 'local') ConfigAuthorityService.setCatalogLocked(false);
    const brought = { id: 'a1', prix: 9, prixSurPlace: 10, codesBarre: ['762'] };
    // The edit waits for the sync that brings it.
    const synced = inCatalogueQueue(() => void realm.write(() => realm.createOrUpdate('Article', brought)));
    // The local case is about a sync that is already written, so the test waits for it here.
    if (voie === 'local') await synced;
    await CaisseCatalogEditService.updateArticle({ ...cloud, voie, articleId: 'a1', formData });
    // The sync's prices 9 and 10 survive because they weren't touched in the form. Of the codes,
    // 761 is gone, 762 came with the sync and 763 from the form.
    expect(article()).toMatchObject({
      ...{ ...brought, codesBarre: ['762', '763'] },
      ...{ libelle: 'MOKA', prixEmporte: 3, prixType: 'unique' },
    });
    const sent = running.office.heard.filter(({ request }) => request === PUSH);
    const payloads = sent.map(({ body }) => (body.operations as { payload: object }[])[0]!.payload);
    // All twelve fields of the form are sent, the untouched ones with the values of the sync; the
    // local way sends nothing.
    expect(payloads.map((payload) => Object.keys(payload).length)).toEqual(voie === 'cloud' ? [12] : []);
  },
);

test('as long as it isn’t decided whose catalogue counts, this register’s own records are changed here', async () => {
  // Opens the seeding, the condition under which push keeps a register's own records back.
  await platform.keyValue.set(SEEDING_OPEN, '1');
  const move = { ...cloud, boutonId: 'b2' };
  // b2 is here and has no known version, so it is changed without a request.
  expect(await CaisseCatalogEditService.updateButton({ ...move, libelleBouton: 'MOKA' })).toMatchObject({
    ok: true,
  });
  expect(running.office.heard.filter(({ request }) => request === PUSH)).toEqual([]);
  expect(labels()).toEqual(['CAFE', 'MOKA']);
  // b1 has a known version and goes to the back office, even during seeding.
  await CaisseCatalogEditService.updateButton({ ...move, boutonId: 'b1', libelleBouton: 'NOIR' });
  expect(running.office.heard.at(-1)!.body.operations).toMatchObject([{ id: 'b1' }]);

  // The house doesn't have the screen.
  const made = { ...cloud, ecranId: 'e1', couleur: '#000', formData: form('THE', '3') };
  // The article is sent and gets no answer, so its button, which would stay here, mustn't be
  // written either.
  running.office.fail(PUSH, { says: { results: [] } });
  expect(await CaisseCatalogEditService.createArticleOnLevel(made)).toMatchObject({ ok: false });
  expect(labels()).toHaveLength(2);
  // No ids are handed over, so this is a new creation. The article is sent alone, since the house
  // has no version of screen e1; the button is stored here.
  const { articleId, boutonId } = await CaisseCatalogEditService.createArticleOnLevel(made);
  expect(running.office.heard.at(-1)!.body.operations).toMatchObject([{ id: articleId }]);
  expect(labels()).toEqual(['NOIR', 'MOKA', 'THE']);
  // Counted before the deletion, to show that removing the register's own button makes no further
  // request.
  const requests = running.office.heard.length;
  expect(await CaisseCatalogEditService.deleteButton({ ...cloud, boutonId })).toMatchObject({ ok: true });
  expect([labels(), running.office.heard.length]).toEqual([['NOIR', 'MOKA'], requests]);
});

/**
 * An answer that is accepted and holds just these results.
 */
const said = (...results: object[]): Fault => ({ says: { results } });
const a1 = { entityType: 'article', id: 'a1' };
// In each case the request itself succeeds, so nothing is thrown. The first four end as
// not_confirmed in push, the last three fail in apply.
test.each<[string, Fault]>([
  ['a page that is no answer', 'HTML page'],
  ['no results', { says: {} }],
  ['nothing of this record', said()],
  ['neither yes nor no', said({ ...a1, skipped: true })],
  ['yes, without the record', said({ ...a1, ok: true })],
  [
    'yes, with a record that can’t be stored',
    said({ ...a1, ok: true, data: { id: 'a1', payload: { prix: {} }, version: 8 } }),
  ],
  ['yes, with another record', said({ ...a1, ok: true, data: { payload: { libelle: 'THE' }, version: 8 } })],
])('an answer with %s is no success', async (_, fault) => {
  running.office.fail(PUSH, fault);
  // The name stays CAFE, so no button is renamed and the batch has one operation, hence exactly
  // one error.
  const edit = { ...cloud, articleId: 'a1', formData: form('CAFE', '9') };
  const outcome = await CaisseCatalogEditService.updateArticle(edit);
  expect(outcome).toMatchObject({ ok: false, conflicts: [], errors: [{ ...a1, error: expect.any(String) }] });
  // Neither the price 9 nor version 8 may stick; otherwise the register would pass for up to date
  // with a record it doesn't have.
  expect(article()!.prix).toBe(3.5);
  expect(await SorvakCloudService.getCatalogVersions()).toMatchObject({ 'article:a1': 7 });
});

// A lost request and a lost answer look the same from here. Where an answer has both code and
// error, the code is thrown; an empty body gives the general code.
test.each<[Fault, string]>([
  ['request lost', 'catalog_edit_offline'],
  ['answer lost', 'catalog_edit_offline'],
  [{ status: 403, says: { code: 'caisse_edit_forbidden', error: 'Interdit' } }, 'caisse_edit_forbidden'],
  [{ status: 400, says: { error: 'Non' } }, 'Non'],
  [{ status: 502, says: {} }, 'catalog_edit_push_failed'],
])('after %j the edit throws "%s" and nothing changes here', async (fault, code) => {
  running.office.fail(PUSH, fault);
  const edit = CaisseCatalogEditService.updateButton({ ...cloud, boutonId: 'b1', libelleBouton: 'THE' });
  await expect(edit).rejects.toThrow(code);
  expect(labels()).toEqual(['CAFE', 'PETIT NOIR']);
});

test('edits that overlap keep each other’s versions, and the second knows of the first', async () => {
  const { house } = running.office;
  const bouton = { ...RealmService.getRealm().find('BoutonEcran', 'b1')! };
  // The house gets the button at version 3, and the register is told the same, so the first
  // renaming fits.
  house.write('bouton_ecran:b1', { ...bouton, libelleBouton: 'CAFE' }, 3);
  await SorvakCloudService.setCatalogVersions({ 'bouton_ecran:b1': 3 });
  // Neither call is awaited before the next, so the queue alone keeps them in order.
  const rename = (libelleBouton: string) =>
    CaisseCatalogEditService.updateButton({ ...cloud, boutonId: 'b1', libelleBouton });
  const made = CaisseCatalogEditService.createArticleOnLevel({
    ...{ ...cloud, ecranId: 'e1', couleur: '#000', formData: form('THE', '3') },
  });
  const outcomes = await Promise.all([rename('EXPRESSO'), rename('RISTRETTO'), made]);

  // If the second renaming had read its version before the first was stored, it would have sent 3
  // again instead of 4.
  expect(outcomes.map((outcome) => outcome?.ok)).toEqual([true, true, true]);
  const { articleId, boutonId } = outcomes[2];
  expect(article(articleId)).toMatchObject({ libelle: 'THE', prix: 3, codesBarre: ['761'] });
  expect(labels()).toEqual(['RISTRETTO', 'PETIT NOIR', 'THE']);
  const versions = await SorvakCloudService.getCatalogVersions();
  // Two confirmed renamings take the version from 3 to 5.
  expect(versions['bouton_ecran:b1']).toBe(5);
  // The creation's versions are there as well: no edit has overwritten the map with an older copy.
  expect(Object.keys(versions)).toEqual(
    expect.arrayContaining([`article:${articleId}`, `bouton_ecran:${boutonId}`]),
  );
});

test('a record that a sync has deleted under its dialog isn’t made anew from what was changed', async () => {
  const realm = RealmService.getRealm();
  // Article and button are deleted as a sync would do it, while their versions are still in the
  // map.
  realm.write(() => realm.delete([article()!, realm.find('BoutonEcran', 'b1')!]));
  const edits = [
    CaisseCatalogEditService.updateButton({ ...cloud, boutonId: 'b1', libelleBouton: 'THE' }),
    CaisseCatalogEditService.updateArticle({ ...cloud, articleId: 'a1', formData: form('THE', '3') }),
  ];
  // Both are conflicts, not errors: push finds the record missing and gives up before it asks the
  // back office, so nothing is heard.
  for (const edit of edits)
    expect(await edit).toMatchObject({ ok: false, conflicts: [{ conflict: true }], errors: [] });
  expect(running.office.heard).toEqual([]);
});

test('a screen goes with its buttons, the deepest first, and only once the back office has deleted them', async () => {
  const realm = RealmService.getRealm();
  const folder = { ecranId: 'e1', couleur: '#000' };
  // Two folders, one inside the other, make four buttons together with b1 and b2.
  const [top, below] = realm.write(() => {
    const parentId = BoutonEcranService.createSubScreen({ ...folder, libelle: 'Vins' });
    return [parentId, BoutonEcranService.createSubScreen({ ...folder, parentId, libelle: 'Rouges' })];
  });
  running.office.fail(PUSH, 'request lost');
  // With the request lost, all four buttons must still be there, since nothing is deleted ahead of
  // the answer.
  await expect(CaisseCatalogEditService.deleteEcran({ ...cloud, ecranId: 'e1' })).rejects.toThrow('offline');
  expect(labels()).toHaveLength(4);

  expect(await CaisseCatalogEditService.deleteEcran({ ...cloud, ecranId: 'e1' })).toMatchObject({ ok: true });
  const { operations } = running.office.heard.at(-1)!.body as { operations: { id: string }[] };
  // The inner folder comes before the outer one and the screen last. No record e1 was created in
  // this store; a deletion passes without it.
  expect(operations.map(({ id }) => id)).toEqual(['b1', 'b2', below, top, 'e1']);
  expect(labels()).toEqual([]);
});

test('a screen that only this register shows stays on it when it is renamed', async () => {
  // Hidden for the house and here as well, until the flag below shows it on this register.
  const realm = RealmService.getRealm();
  const bar = {
    id: 'bar',
    nomEcran: 'Bar',
    ecranVisible: false,
    idMenuKiosk: '1',
    ordre: 1,
    couleur: '#000',
  };
  const ecran = realm.write(() => realm.create('Ecran', { ...bar, dateCreation: new Date() }));
  running.office.house.write('ecran:bar', { ...bar, dateCreation: ecran.dateCreation.toISOString() });
  // Sets the register's own value true, while the house keeps false.
  realm.write(() => switchByProfile(realm, [{ type: 'Ecran', id: 'bar', flag: true }]));
  const edit = { ...cloud, ecranId: 'bar', nomEcran: 'Terrasse' };
  expect(await CaisseCatalogEditService.updateEcran(edit)).toMatchObject({ ok: true });
  // The confirmed record brings ecranVisible false along with the new name; the register takes the
  // name and keeps its own true.
  expect(ecran).toMatchObject({ nomEcran: 'Terrasse', ecranVisible: true });
  // Nor does the register's flag travel the other way with the renaming.
  expect(running.office.house.rows.get('ecran:bar')!.payload).toMatchObject({ ecranVisible: false });
});

test('before the first pull no edit leaves the register', async () => {
  // An empty map is how push recognises that nothing has been pulled yet.
  await SorvakCloudService.setCatalogVersions({});
  const edit = CaisseCatalogEditService.updateButton({ ...cloud, boutonId: 'b1', libelleBouton: 'THE' });
  expect(await edit).toMatchObject({ ok: false, errors: [{ error: 'catalog_sync_needed' }] });
  // An empty batch has no record to mix up, so it is sent even then and is the single request
  // heard.
  expect(await CatalogCloudEditGateway.push([])).toMatchObject({ ok: true });
  expect(running.office.heard.map(({ body }) => body.operations)).toEqual([[]]);
});

test('what can’t be done is refused before anything is written or sent', async () => {
  // The methods can be taken out like this because none of them uses this.
  const { createSubScreen, moveButton, deleteButton } = CaisseCatalogEditService;
  const local = { voie: 'local' } as const;
  // The catalogue is still locked by beforeEach, which rules out the local way.
  await expect(deleteButton({ ...local, boutonId: 'b1' })).rejects.toThrow('catalog_edit_cloud_unavailable');
  await expect(deleteButton({ voie: null, boutonId: 'b1' })).rejects.toThrow('catalog_edit_unavailable');
  const folder = { libelle: 'Vins', couleur: '#000', ecranId: '' };
  await expect(createSubScreen({ ...cloud, ...folder })).rejects.toThrow('catalog_edit_no_screen');
  // Thrown while the swap is planned, before push is called.
  await expect(moveButton({ ...cloud, boutonIdA: 'b1', boutonIdB: 'none' })).rejects.toThrow(
    'swap_incompatible',
  );
  expect(labels()).toHaveLength(2);
  expect(running.office.heard).toEqual([]);
});

test('on the local way an article and its button are stored together or not at all', async () => {
  // The local way is open only without the lock.
  ConfigAuthorityService.setCatalogLocked(false);
  const create = () =>
    CaisseCatalogEditService.createArticleOnLevel({
      ...{ voie: 'local', ecranId: 'e1', couleur: '#000', formData: form('THE', '3') },
    });
  // Fails once, in the second step, when the article has already been stored within the same
  // write. The next call runs the real method again.
  vi.spyOn(BoutonEcranService, 'createArticleButtons').mockImplementationOnce(() => {
    throw new Error('no room');
  });
  await expect(create()).rejects.toThrow('no room');
  // Just a1 is left: the article of the failed try was taken back with its write.
  expect(RealmService.getRealm().all('Article').count()).toBe(1);
  const { articleId, boutonId } = await create();
  expect(article(articleId)?.libelle).toBe('THE');
  // Both existing buttons have order 0, so the next free place is 1.
  expect(RealmService.getRealm().find('BoutonEcran', boutonId)).toMatchObject({
    idArticle: articleId,
    ordre: 1,
  });
});
