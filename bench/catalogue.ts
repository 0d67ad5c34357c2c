/*
 * Measures the catalogue from import to editing: importing, preloading, reading for the sale,
 * reading one level of buttons, comparing with the cloud and listing. The steps share one register
 * and build on each other, so their order matters: options need the imported articles, and the
 * list is filled up to LISTED after the other figures are taken. Several steps throw if they find
 * a wrong number of things, so that a fast but empty answer does not pass as a good time.
 */
import { BoutonEcranService } from '../src/catalogue/BoutonEcranService';
import { EcranService } from '../src/catalogue/EcranService';
import { articleList } from '../src/catalogue_settings/articles/articleList';
import { levelOf } from '../src/catalogue_settings/ecrans/layoutReads';
import { buildPushOperations } from '../src/cloud/sync/buildPushOperations';
import { readLocalCatalogue } from '../src/cloud/sync/localCatalogue';
import { articlesEnVente } from '../src/data/preload/articlesEnVente';
import { CashierPreloadService } from '../src/data/preload/CashierPreloadService';
import { RealmService } from '../src/data/RealmService';
import { ConfigurationService } from '../src/onboarding/import/ConfigurationService';
import { boutonsByLevel } from '../src/sale/catalogue/grid/boutonsByLevel';
import { freshRegister } from '../src/testing/freshRegister';
import { reportTimes } from './reportTimes';

const ARTICLES = 2000;
const OPTION_GROUPS = 60;
const ROUNDS = 7;

const file = {
  familles: Array.from({ length: 40 }, (_, i) => ({ nom: `Famille ${i}`, profilTaxe: 'Normal' })),
  articles: Array.from({ length: ARTICLES }, (_, i) => ({
    id: i,
    libelle: `Article numéro ${i}`,
    prix: 3 + (i % 40) / 2,
    famille: `Famille ${i % 40}`,
    codesBarre: [`76${10_000_000 + i}`],
    ecran: `Écran ${i % 8}##Dossier ${i % 40}`,
  })),
};

/** Every article gets two groups of eight options. */
function addOptions(): void {
  const realm = RealmService.getRealm();
  const dateCreation = new Date();
  const articles = realm.all('Article').toArray();
  realm.write(() => {
    // Group 3 offers articles 24 to 31 as its options. Groups are handed to articles by the
    // remainder of 30, so article 5 gets groups 5 and 35, which makes the two groups each.
    for (let g = 0; g < OPTION_GROUPS; g++) {
      const groupe = { libelle: `Groupe ${g}`, choixMin: 0, choixMax: 0, forcerPrix: false, actif: true };
      realm.create('GroupeOptions', {
        id: `groupe_${g}`,
        ...groupe,
        dateCreation,
        sousArticles: articles.slice(g * 8, g * 8 + 8),
        articles: articles.filter((_, i) => i % (OPTION_GROUPS / 2) === g % (OPTION_GROUPS / 2)),
      });
    }
  });
}

/**
 * Runs the work ROUNDS times, one after the other, and reports the seconds of each round. The
 * first round counts too, although it may find less prepared than the later ones.
 */
async function measure(name: string, work: () => Promise<unknown>): Promise<void> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    await work();
    times.push((performance.now() - start) / 1000);
  }
  reportTimes(name, times);
}

const register = await freshRegister();
await measure(`import ${ARTICLES} articles with buttons and barcodes`, () =>
  ConfigurationService.saveConfigurationToRealm(file),
);
addOptions();
await measure(`preload ${ARTICLES} articles with options`, () => CashierPreloadService.preloadCashierData());
await measure(`read ${ARTICLES} articles and their buttons for the sale`, async () => {
  // What earlier rounds have read is dropped first, so that each round pays for the reading anew.
  articlesEnVente.forget();
  boutonsByLevel.forget();
  if (articlesEnVente().size !== ARTICLES || boutonsByLevel().size === 0) throw new Error('Nothing to sell');
});

const ecranId = EcranService.createEcran({ nomEcran: 'Cent boutons', couleur: '#2D4469' });
const hundred = Array.from(RealmService.getRealm().all('Article').limit(100), ({ id }) => id);
BoutonEcranService.createArticleButtons({ ecranId, articleIds: hundred, couleur: '#2D4469' });
await measure('read a level of 100 buttons (aim: 5 ms)', async () => {
  if (levelOf(ecranId, '0')().tiles.length !== 100) throw new Error('Buttons are missing');
});

/** Seconds for which the page could neither draw nor answer while the work went on. */
async function longestHold(work: () => Promise<unknown>): Promise<number> {
  let longest = 0;
  let last = performance.now();
  // The timer beats as often as the event loop lets it, so a long gap between two beats is a time
  // when nothing else could run. Beats at 0, 4 and 304 ms give a longest hold of 300 ms.
  const beat = () => {
    longest = Math.max(longest, performance.now() - last);
    last = performance.now();
  };
  const timer = setInterval(beat);
  await work();
  // A last beat by hand counts a hold that lasts right up to the end of the work, before the timer
  // could fire again.
  beat();
  clearInterval(timer);
  return longest / 1000;
}

/**
 * Takes the present state as the one last agreed on. Each round below then has to go through the
 * rows and find nothing to push.
 */
const fingerprints = Object.fromEntries(
  [...(await readLocalCatalogue())].map(([key, row]) => [key, row.fingerprint]),
);
const holds: number[] = [];
for (let round = 0; round < ROUNDS; round++)
  holds.push(
    await longestHold(async () => {
      const changed = buildPushOperations({ local: await readLocalCatalogue(), versions: {}, fingerprints });
      if (changed.length > 0) throw new Error('Nothing was changed');
    }),
  );
reportTimes(
  `longest hold while ${Object.keys(fingerprints).length} unchanged rows are compared (aim: 0.3 s)`,
  holds,
);

const LISTED = 3000;
const realm = RealmService.getRealm();
const more = { prix: 4, prixType: 'unique', typeArticle: 'normal', actif: true, dateCreation: new Date() };
realm.write(() => {
  // Starts from the present count, so 2000 articles are followed by more-2000 up to more-2999, and
  // the list has exactly LISTED entries.
  for (let n = realm.all('Article').count(); n < LISTED; n++) {
    realm.create('Article', {
      ...more,
      id: `more-${n}`,
      libelle: `Autre ${n}`,
      famille: realm.all('Famille').first(),
    });
  }
});
await measure(`read the list of ${LISTED} articles (aim: 50 ms)`, async () => {
  articleList.forget();
  if (articleList().length !== LISTED) throw new Error('Articles are missing');
});
await register.close();
