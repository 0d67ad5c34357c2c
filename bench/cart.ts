/*
 * Measures how long adding one article takes when the cart already holds LINES others. The
 * articles are imported first and read back from the store; the first 60 fill the cart, and the
 * remaining 1000 are each added and taken out again. The closing check on the length proves that
 * no measured line was left behind.
 */
import { ticketActions } from '../src/cart/ticketActions';
import { ticketStore } from '../src/cart/ticketStore';
import { RealmService } from '../src/data/RealmService';
import { ConfigurationService } from '../src/onboarding/import/ConfigurationService';
import { freshRegister } from '../src/testing/freshRegister';
import { reportTimes } from './reportTimes';

/** How long one more article takes in a long cart. */
const LINES = 60;
const ROUNDS = 1000;

const register = await freshRegister();
await ConfigurationService.saveConfigurationToRealm({
  familles: [{ nom: 'Plats', profilTaxe: 'Normal' }],
  articles: Array.from({ length: LINES + ROUNDS }, (_, i) => ({
    id: i,
    libelle: `Article numéro ${i}`,
    prix: 3 + (i % 40) / 2,
    famille: 'Plats',
    ecran: 'Écran',
  })),
});
const articles = RealmService.getRealm()
  .all('Article')
  .toArray()
  .map(({ id, libelle, prix }) => ({ id, libelle, prix }));
for (const article of articles.slice(0, LINES)) ticketActions.addItem(article);

function addEach(): number[] {
  return articles.slice(LINES).map((article) => {
    const start = performance.now();
    ticketActions.addItem(article);
    const elapsed = (performance.now() - start) / 1000;
    ticketActions.updateQuantity(article.id, 0, 8.1);
    return elapsed;
  });
}

reportTimes(`line ${LINES + 1}, an article not sold before`, addEach());
reportTimes(`line ${LINES + 1}, an article sold before`, addEach());
if (ticketStore.getSnapshot().items.length !== LINES) throw new Error('The cart has not kept its length');
await register.close();
