/*
 * Describes a small French café as a configuration that the configurator serves under the code
 * CAFE-2025. Each page handed to `carte` begins with the values its lines share, and a line's
 * third element overrides them: the newspaper moves to the family "Presse" but keeps its page's
 * VAT and screen. Ids count on through the pages, from 1 for the first coffee to 27 for the last
 * option, so an article added in the middle shifts the ids behind it. The start script prints the
 * first user's PIN, so the two have to change together.
 */
import type { ConfigurationFile } from '../../src/onboarding/import/ConfigurationFile';
import { carte } from './carte';

/**
 * What the options on the last page share. They have no `ecran`, unlike the other pages. The first
 * option becomes article 25, with the family "Options", the VAT "taux2", which is 10 here, and the
 * price 0.5.
 */
const option = { typeArticle: 'sous_article', famille: 'Options', tva: 'taux2' };

/** A café on a corner, with a counter, a lunch menu and pastries to take away. */
export const cafeFrancais: ConfigurationFile = {
  nom: 'Café du Marché',
  dateCreation: '2025-02-03T09:00:00.000Z',
  derniereModification: '2025-02-20T11:45:00.000Z',
  enteteTicket: {
    nomEntreprise: 'Café du Marché',
    adresse: '12 place des Halles\n21000 Dijon',
    telephone: '+33 3 55 50 12 21',
    email: 'contact@cafe-du-marche.example',
    siteWeb: '',
    pays: 'FR',
    messageAccueil: 'Merci, à demain pour le café !',
  },
  tva: {
    taux1: 20,
    taux2: 10,
    taux3: 5.5,
    libelleTaux1: 'TVA 20 %',
    libelleTaux2: 'TVA 10 %',
    libelleTaux3: 'TVA 5,5 %',
  },
  utilisateurs: [
    { nom: 'Moreau', prenom: 'Julien', pin: '9876', role: 'manager' },
    { nom: 'Petit', prenom: 'Anaïs', pin: '2468', role: 'caissier' },
  ],
  familles: [
    { nom: 'Cafés et thés', profilTaxe: 'Normal' },
    { nom: 'Boissons fraîches', profilTaxe: 'Normal' },
    { nom: 'Bières et vins', profilTaxe: 'Alcool' },
    { nom: 'Midi', profilTaxe: 'Normal', sousFamilles: [{ nom: 'Croques' }, { nom: 'Salades' }] },
    { nom: 'Viennoiseries', profilTaxe: 'Normal' },
    { nom: 'Boutique', profilTaxe: 'Taux Plein' },
    { nom: 'Presse', profilTaxe: 'Taux Particulier' },
  ],
  articles: carte(
    [
      { famille: 'Cafés et thés', tva: 'taux2', ecran: 'Comptoir##Chaud' },
      ['Expresso', 1.8, { prixType: 'multiple', prixSurPlace: 1.8, prixEmporte: 1.5 }],
      ['Allongé', 1.9],
      ['Noisette', 2],
      ['Grand crème', 3.6],
      ['Thé vert à la menthe', 3.4],
      ['Chocolat chaud', 3.9],
    ],
    [
      { famille: 'Boissons fraîches', tva: 'taux2', ecran: 'Comptoir##Frais' },
      ['Citron pressé', 4.2],
      ['Diabolo menthe', 3.2],
      ['Jus d’orange pressé', 4.8],
      ['Eau pétillante 33 cl', 3],
    ],
    [
      { famille: 'Bières et vins', tva: 'taux1', ecran: 'Comptoir##Alcools' },
      ['Demi pression', 3.5],
      ['Pinte', 6.5],
      ['Verre d’aligoté', 4],
      ['Kir', 4.5],
    ],
    [
      { famille: 'Midi', tva: 'taux2', ecran: 'Midi' },
      ['Croque-monsieur', 8.5],
      ['Croque-madame', 9.5],
      ['Salade de chèvre chaud', 12.5],
      ['Omelette aux herbes', 9],
      ['Formule du jour', 14.9],
    ],
    [
      { famille: 'Viennoiseries', tva: 'taux3', ecran: 'Vitrine' },
      ['Croissant', 1.3],
      ['Pain au chocolat', 1.5],
      ['Tarte aux pommes', 3.8],
    ],
    [
      { famille: 'Boutique', tva: 'taux1', ecran: 'Vitrine##Boutique' },
      ['Tasse du café', 9, { stock: 24, codesBarre: ['3700000100017'] }],
      ['Journal du jour', 1.8, { famille: 'Presse', codesBarre: ['(3700000100024)'] }],
    ],
    [option, ['Lait d’avoine', 0.5], ['Sans sucre', 0], ['Chantilly', 0.8]],
  ),
};
