/*
 * Checks the life of an article against a register made anew for each test: reading the form,
 * updating, removing, and its links to option groups. Most tests go through the services and then
 * look at the records, including those on the other side, such as buttons, groups, child articles
 * and receipt lines. Records are often held in a variable across a change, and the expectations
 * count on them showing the new values.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ticketActions } from '../cart/ticketActions';
import { RealmService } from '../data/RealmService';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { addWaitingOrder } from '../testing/addWaitingOrder';
import { expectConsole } from '../testing/expectConsole';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { loseNextAnswer } from '../testing/loseNextAnswer';
import { ArticleService } from './ArticleService';
import { BoutonEcranService } from './BoutonEcranService';
import { GroupeOptionsService } from './GroupeOptionsService';
import { normalizeArticleFormData } from './normalizeArticleFormData';
import { supprimerOuDesactiverArticle } from './SuppressionArticle';

const { createArticle, updateArticle, removeArticleSafely } = ArticleService;
const { createGroupeOptions, lierSousArticleAuGroupe, delierSousArticleDuGroupe } = GroupeOptionsService;

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // Takes the spy on sendEvent off again, so calls from one case don't count in the next.
  vi.restoreAllMocks();
  await register.close();
});

/**
 * Asked for at each use and not kept, because every test has a register of its own.
 */
const realm = () => RealmService.getRealm();
const ids = (records: readonly { readonly id: string }[]) => records.map(({ id }) => id);
const groupe = async (libelle: string) => (await createGroupeOptions({ libelle })).id;

/** A ticket with one line of the article. */
function addTicket(articleId: string, termine: 0 | 1): void {
  // The line takes its id from the ticket, so several tickets in one test don't clash. A termine
  // of 1 or 0 is what the removal cases tell apart.
  const ticket = realm().find('Ticket', addWaitingOrder(null, 1, new Date(), { termine }))!;
  realm().write(() =>
    realm().create('LigneTicket', {
      ...{ id: `l-${ticket.id}`, ticket, article: realm().find('Article', articleId) },
      ...{ quantite: 1, quantiteEnAttente: 0, prixUnitaire: 1, prixTotal: 1, tauxTVA: 0, montantTVA: 0 },
      ...{ ordre: 0, niveauSuite: 0, typeLigne: 'article' },
    }),
  );
}

// Each pair is what the form holds and what must come out. A decimal comma is read, so "12,50"
// gives 12.5. The text "0" is kept as a price for eating in, while the number 0 for takeaway
// becomes null, as do empty or unreadable extra prices. An unreadable main price becomes 0, and a
// stock of 0 becomes null. The production text is trimmed, the code isn't.
it.each([
  [
    { prix: '12,50', prixSurPlace: '0', prixEmporte: 0 },
    { prix: 12.5, prixSurPlace: 0, prixEmporte: null },
  ],
  [
    { prix: '0,50', prixSurPlace: '', prixEmporte: 'x' },
    { prix: 0.5, prixSurPlace: null, prixEmporte: null },
  ],
  [
    { prix: 'CHF', stock: 0, prixType: '' },
    { prix: 0, stock: null, prixType: 'unique' },
  ],
  [
    { libelleProduction: ' Thé ', code: ' 7 ' },
    { libelleProduction: 'Thé', code: ' 7 ', actif: true },
  ],
])('reads the form %j', (form, fields) => {
  expect(normalizeArticleFormData({ libelle: 'THÉ', ...form })).toMatchObject(fields);
});

describe('an update', () => {
  // Two kinds of absence are told apart: a key the update lacks, such as stock, leaves 4 in place,
  // whereas an empty image is stored as null.
  it('leaves what the form lacks, clears what it empties, and names the buttons', async () => {
    const [sauces, pains] = [await groupe('Sauces'), await groupe('Pains')];
    // The id "gone" belongs to no group and must not stop the creation. The barcodes are cleaned
    // on the way in: " =(123) " becomes 123 and the empty one is dropped.
    const { id } = await createArticle({
      ...{ libelle: 'BURGER', prix: 9, prixSurPlace: 10, stock: 4, image: 'b.png', code: '12' },
      ...{ libelleProduction: 'Burger', codesBarre: [' =(123) ', '', '4567'] },
      groupesOptions: [sauces, 'gone', pains],
    });
    const [bouton] = BoutonEcranService.createArticleButtons({
      ...{ ecranId: 'e', articleIds: [id], couleur: '#000000' },
    });
    // Gives the button a name of its own, to show further down that renaming the article
    // overwrites it.
    BoutonEcranService.updateButton(bouton!, { libelleBouton: 'own name' });

    await updateArticle(id, { libelle: 'Café', prix: '11,20', image: '', groupesOptions: [pains] });
    const article = ArticleService.getArticleById(id)!;
    expect(article).toMatchObject({
      ...{ libelle: 'Café', prix: 11.2, prixSurPlace: 10, stock: 4, image: null, code: '12' },
      ...{ libelleProduction: 'Burger', codesBarre: ['123', '4567'], actif: true },
    });
    expect(ids(article.groupesOptions)).toEqual([pains]);
    // Looks at the link from the group's side as well: dropping Sauces from the article must also
    // take the article out of Sauces.
    const offeredBy = (groupeId: string) => ids(realm().find('GroupeOptions', groupeId)!.articles);
    expect([offeredBy(sauces), offeredBy(pains)]).toEqual([[], [id]]);
    // The button gets the name in capitals, while the article keeps it as it was given.
    expect(realm().find('BoutonEcran', bouton!)!.libelleBouton).toBe('CAFÉ');
  });

  it('takes a barcode away from the article that had it', async () => {
    const old = await createArticle({ libelle: 'OLD', codesBarre: ['1', '2'] });
    const next = await createArticle({ libelle: 'NEW' });
    // The code is compared after cleaning, so "(2)" is the same as the "2" that OLD holds. It
    // moves to NEW, and OLD keeps its other code.
    await updateArticle(next.id, { libelle: 'NEW', codesBarre: ['(2)'] });
    expect([old.codesBarre, next.codesBarre]).toEqual([['1'], ['2']]);
  });
});

// Creation and init run side by side here. One article must be left, with the very id that
// createArticle answered with, so that a caller never holds the id of a record that isn't there.
it('makes an article once when the answer of the disk is lost', async () => {
  loseNextAnswer({ stored: true });
  const [{ id }] = await Promise.all([createArticle({ libelle: 'EAU' }), RealmService.init()]);
  expect(ids(ArticleService.getAllArticles().toArray())).toEqual([id]);
});

describe('a removal', () => {
  // Each row gives the termine of the tickets that name the article. Any ticket at all prevents
  // deletion, but hasBeenSold needs one with termine 1: a lone 0 gives false, 0 and 1 together
  // give true. With no ticket the article is deleted.
  it.each([
    [[1], 'deactivated', true],
    [[0], 'deactivated', false],
    [[0, 1], 'deactivated', true],
    [[], 'deleted', false],
  ] as const)('of an article on tickets with termine %j: %s', async (tickets, action, hasBeenSold) => {
    const sent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
    const { id: articleId } = await createArticle({ libelle: 'EAU' });
    const child = await createArticle({
      libelle: 'GRANDE EAU',
      articleParent: ArticleService.getArticleById(articleId),
    });
    // The article is placed twice on purpose: removal must take off both buttons, hence
    // removedButtons 2 and a count of 0 below.
    BoutonEcranService.createArticleButtons({
      ...{ ecranId: 'e', articleIds: [articleId, articleId], couleur: '#000000' },
    });
    for (const termine of tickets) addTicket(articleId, termine);

    const removal = { action, articleId, removedButtons: 2, hasBeenSold };
    expect(await removeArticleSafely(articleId)).toEqual(removal);
    expect(realm().all('BoutonEcran').count()).toBe(0);
    const isDeleted = action === 'deleted';
    // A deleted article isn't found, so the optional chaining gives undefined; a deactivated one
    // is still there with actif false.
    expect(ArticleService.getArticleById(articleId)?.actif).toBe(isDeleted ? undefined : false);
    // Deleting the parent touches the child, which shows in its modification date. Deactivating
    // leaves the child alone, with the date still null.
    expect(child.dateModification === null).toBe(!isDeleted);
    expect(sent.mock.lastCall![0]).toBe(isDeleted ? 'ARTICLE_DELETED' : 'ARTICLE_UPDATED');
  });

  it('only switches off what stands in the open cart, be it a dish or its option', async () => {
    // Promise.all answers in the order of the names, whichever creation ends first, so the three
    // ids can be told apart by place.
    const made = await Promise.all(
      ['PIZZA', 'OLIVES', 'THÉ'].map((libelle) => createArticle({ libelle, prix: 1 })),
    );
    const [dish, option, other] = ids(made) as [string, string, string];
    // Puts the dish in the cart with the option under it, and no receipt line is made by hand. The
    // cart alone must keep both from being deleted, while the tea, which isn't in it, goes.
    ticketActions.addItem({ id: dish, nom: 'PIZZA', prix: 1, sousArticles: [{ articleId: option }] });
    const removed = await Promise.all([dish, option, other].map((id) => removeArticleSafely(id)));
    // Comes before the expectation, so a failing one doesn't leave the sale behind for later
    // tests.
    forgetSale();
    expect(removed.map(({ action }) => action)).toEqual(['deactivated', 'deactivated', 'deleted']);
  });

  it('asked for by the back office keeps what old receipts name', async () => {
    const { id } = await createArticle({ libelle: 'EAU' });
    addTicket(id, 1);
    const article = ArticleService.getArticleById(id)!;
    // This removal is called inside a write of the caller's, unlike removeArticleSafely, which is
    // called without one.
    expect(realm().write(() => supprimerOuDesactiverArticle(realm(), article))).toBe('deactivated');
    // Reads the name through the receipt line, which would have no article to point to had the
    // record been deleted.
    expect(realm().all('LigneTicket').toArray().at(-1)!.article!.libelle).toBe('EAU');
  });
});

describe('an option', () => {
  it('stands once in each of its groups, and keeps its link to the last', async () => {
    const [first, second] = [await groupe('1'), await groupe('2')];
    const option = await createArticle({ libelle: 'KETCHUP', typeArticle: 'sous_article' });
    // The second group is linked twice on purpose; it must still list the option once.
    for (const id of [first, second, second]) await lierSousArticleAuGroupe(option.id, id);
    const listed = () => [first, second].map((id) => GroupeOptionsService.getSousArticlesByGroupe(id).length);
    expect(listed()).toEqual([1, 1]);

    await delierSousArticleDuGroupe(option.id, first);
    // The option can stand in several groups, but its own groupeOptions names one, the last that
    // was linked. Leaving the first group doesn't touch it; leaving the second sets it to null.
    expect([listed(), option.groupeOptions?.id]).toEqual([[0, 1], second]);
    await delierSousArticleDuGroupe(option.id, second);
    expect([listed(), option.groupeOptions]).toEqual([[0, 0], null]);
  });

  it('group keeps a forced price of 0, and is offered in the order of the article', async () => {
    // Announces the error that the failing update at the end of the test writes to the console.
    expectConsole("❌ Erreur lors de la mise à jour du groupe d'options");
    // A forced price of 0 must be stored as 0 and not be taken for a missing one. The choixMax
    // that wasn't given comes out as 0, which the article dialogs show as "∞".
    const { id } = await createGroupeOptions({ libelle: 'B', forcerPrix: true, prixForce: 0 });
    expect(GroupeOptionsService.getGroupeOptionsById(id)).toMatchObject({ prixForce: 0, choixMax: 0 });
    const other = await groupe('A');
    const article = await createArticle({ libelle: 'BURGER', groupesOptions: [other, id] });
    // The two readings then differ: getGroupesByArticle follows the new order, B before A, whereas
    // getGroupesOptionsByArticle still gives A before B.
    await GroupeOptionsService.reorganiserGroupesArticle(article.id, [id, other]);
    expect(ids(GroupeOptionsService.getGroupesByArticle(article.id))).toEqual([id, other]);
    expect(ids(GroupeOptionsService.getGroupesOptionsByArticle(article.id))).toEqual([other, id]);

    const update = GroupeOptionsService.updateGroupeOptions('gone', { libelle: 'X' });
    await expect(update).rejects.toThrow("Groupe d'options non trouvé");
  });
});
