import type { ConfigurationFile } from '../../src/onboarding/import/ConfigurationFile';
import { carte } from './carte';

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
  ],
  familles: [
    { nom: 'Entrées', profilTaxe: 'Normal' },
    { nom: 'Plats', profilTaxe: 'Normal', sousFamilles: [{ nom: 'Viandes' }, { nom: 'Poissons du lac' }] },
    { nom: 'Pizzas', profilTaxe: 'Normal' },
    { nom: 'Desserts', profilTaxe: 'Normal' },
    { nom: 'Boissons froides', profilTaxe: 'Normal' },
    { nom: 'Boissons chaudes', profilTaxe: 'Normal' },
    { nom: 'Alcools', profilTaxe: 'taux_plein', sousFamilles: [{ nom: 'Vins' }, { nom: 'Bières' }] },
    { nom: 'Chambres', profilTaxe: 'HEBERGEMENT' },
    { nom: 'Suppléments', profilTaxe: 'Normal' },
  ],
  articles: carte(
    [
      { famille: 'Entrées', tva: 'taux1', ecran: 'Cuisine##Entrées' },
      ['Salade verte', 7.5],
      ['Salade mêlée', 9.5],
      ['Soupe du jour', 8],
      ['Terrine maison', 16],
      ['Tartare de truite', 19.5],
    ],
    [
      { famille: 'Plats', tva: 'taux1', ecran: 'Cuisine##Plats' },
      ['Filets de perche', 38],
      ['Omble chevalier', 42],
      ['Entrecôte 200 g', 39.5],
      ['Émincé de veau, rösti', 36],
      ['Fondue moitié-moitié', 27],
      ['Croûte au fromage', 22.5],
      ['Menu enfant', 14],
      ['Plat du jour', 21, { ecran: 'Cuisine' }],
    ],
    [
      { famille: 'Pizzas', tva: 'taux1', ecran: 'Cuisine##Pizzas', prixType: 'multiple' },
      ['Margherita', 17, { prixSurPlace: 17, prixEmporte: 15 }],
      ['Jambon-champignons', 20, { prixSurPlace: 20, prixEmporte: 18 }],
      ['Quatre fromages', 21, { prixSurPlace: 21, prixEmporte: 19 }],
      ['Pizza du lac', 24, { prixSurPlace: 24, prixEmporte: 22 }],
    ],
    [
      { famille: 'Desserts', tva: 'taux1', ecran: 'Cuisine##Desserts' },
      ['Meringue double crème', 11],
      ['Tarte aux pruneaux', 7.5],
      ['Coupe Danemark', 12.5],
      ['Boule de glace', 3.8],
    ],
    [
      { famille: 'Boissons froides', tva: 'taux1', ecran: 'Bar##Sans alcool' },
      ['Eau minérale 5 dl', 5.5, { codesBarre: ['=(7610000100015)'] }],
      ['Eau gazeuse 5 dl', 5.5, { codesBarre: ['=(7610000100022)'] }],
      ['Jus de pomme 3 dl', 4.8],
      ['Thé froid maison 3 dl', 4.8],
      ['Sirop', 2],
    ],
    [
      { famille: 'Boissons chaudes', tva: 'taux1', ecran: 'Bar##Chaud' },
      ['Café', 4.4],
      ['Renversé', 4.9],
      ['Thé', 4.4],
      ['Chocolat chaud', 5.2],
    ],
    [
      { famille: 'Alcools', tva: 'taux1', ecran: 'Bar##Vins##Au verre' },
      ['Chasselas 1 dl', 5],
      ['Pinot noir 1 dl', 6],
      ['Gamay 1 dl', 5.5],
    ],
    [
      { famille: 'Alcools', tva: 'taux1', ecran: 'Bar##Vins##Bouteilles' },
      ['Chasselas 7 dl', 34, { stock: 48, codesBarre: ['7610000200012'] }],
      ['Pinot noir 7 dl', 41, { stock: 36, codesBarre: ['7610000200029'] }],
    ],
    [
      { famille: 'Alcools', tva: 'taux1', ecran: 'Bar##Bières' },
      ['Bière pression 3 dl', 4.9],
      ['Bière pression 5 dl', 7.5],
      ['Panaché 3 dl', 4.9],
      ['Bière de Noël', 6.8, { actif: false }],
    ],
    [
      { famille: 'Chambres', tva: 'taux3', ecran: 'Hôtel' },
      ['Chambre simple', 115],
      ['Chambre double', 165],
      ['Petit-déjeuner', 18, { famille: 'Plats', tva: 'taux1' }],
    ],
    [option, ['Saignant', 0], ['À point', 0], ['Bien cuit', 0], ['Sauce au poivre', 3.5], ['Frites', 6]],
    [
      { famille: 'Suppléments', tva: 'taux1', ecran: 'Cuisine' },
      ['Divers cuisine', 0, { prixType: 'ouvert' }],
    ],
  ),
};
