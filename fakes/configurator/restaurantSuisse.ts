/*
 * Describes a larger Swiss restaurant as a configuration that the configurator serves under the
 * code REST-2025. Its articles are not written here: they come from the menu modules of the fake
 * restaurant, as pages that `carte` joins and numbers in the order kitchen, drinks, house,
 * options. A dish added to the kitchen therefore shifts the id of every drink and option behind
 * it. The start script prints the first user's PIN, so the two have to change together.
 */
import type { ConfigurationFile } from '../../src/onboarding/import/ConfigurationFile';
import { boissons } from '../restaurant/menu/boissons';
import { cuisine } from '../restaurant/menu/cuisine';
import { maison } from '../restaurant/menu/maison';
import { options } from '../restaurant/menu/options';
import { carte, type Page } from './carte';

/**
 * Heads one page for each group of options, whose own list supplies the lines; nothing else of the
 * group is used. `carte` does not look for duplicates, so an option that stands in two groups
 * becomes two articles with different ids. The family has to match its entry in `familles`, and
 * "taux1" is 8.1 here.
 */
const option = { typeArticle: 'sous_article', famille: 'Suppléments', tva: 'taux1' };

/** An inn by the lake with a terrace, a wine list, some rooms and pizzas to take away. */
export const restaurantSuisse: ConfigurationFile = {
  nom: 'Auberge du Débarcadère',
  dateCreation: '2025-01-14T08:30:00.000Z',
  derniereModification: '2025-03-02T16:05:00.000Z',
  enteteTicket: {
    nomEntreprise: 'Auberge du Débarcadère',
    adresse: 'Quai des Bateliers 4\n1844 Villeneuve',
    telephone: '+41 21 555 01 44',
    email: 'bonjour@auberge-debarcadere.example',
    siteWeb: 'www.auberge-debarcadere.example',
    pays: 'CH',
    messageAccueil: 'Merci de votre visite et à bientôt au bord du lac !',
  },
  tva: {
    taux1: 8.1,
    taux2: 2.6,
    taux3: 3.8,
    libelleTaux1: 'Taux normal',
    libelleTaux2: 'Taux réduit',
    libelleTaux3: 'Hébergement',
  },
  utilisateurs: [
    { nom: 'Rochat', prenom: 'Claire', pin: '4711', role: 'manager' },
    { nom: 'Favre', prenom: 'Luc', pin: '2580', role: 'responsable' },
    { nom: 'Da Silva', prenom: 'Inês', pin: '1357', role: 'caissier' },
    { nom: 'Bernasconi', prenom: 'Marco', pin: '2468', role: 'caissier' },
    { nom: 'Zgraggen', prenom: 'Anna', pin: '8642', role: 'caissier' },
  ],
  familles: [
    { nom: 'Entrées', profilTaxe: 'Normal' },
    { nom: 'Plats', profilTaxe: 'Normal' },
    { nom: 'Viandes', profilTaxe: 'Normal', sousFamilles: [{ nom: 'Grillades' }, { nom: 'Mijotés' }] },
    { nom: 'Poissons', profilTaxe: 'Normal', sousFamilles: [{ nom: 'Poissons du lac' }, { nom: 'Mer' }] },
    { nom: 'Fromages', profilTaxe: 'Normal' },
    { nom: 'Pizzas', profilTaxe: 'Normal' },
    { nom: 'Desserts', profilTaxe: 'Normal' },
    { nom: 'Boissons froides', profilTaxe: 'Normal' },
    { nom: 'Boissons chaudes', profilTaxe: 'Normal' },
    { nom: 'Bières', profilTaxe: 'taux_plein' },
    { nom: 'Vins', profilTaxe: 'taux_plein', sousFamilles: [{ nom: 'Suisse' }, { nom: 'Étranger' }] },
    { nom: 'Apéritifs & spiritueux', profilTaxe: 'taux_plein' },
    { nom: 'Chambres', profilTaxe: 'HEBERGEMENT' },
    { nom: 'Boutique', profilTaxe: 'Taux Réduit' },
    { nom: 'Divers', profilTaxe: 'taux_plein' },
    { nom: 'Bons & taxes', profilTaxe: 'non_soumis' },
    { nom: 'Suppléments', profilTaxe: 'Normal' },
  ],
  articles: carte(
    ...cuisine,
    ...boissons,
    ...maison,
    ...options.map(({ options }): Page => [option, ...options]),
  ),
};
