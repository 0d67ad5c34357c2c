import type { Page } from '../../configurator/carte';
import { codeBarre } from './codeBarre';

/** What an inn sells besides its meals. */
export const maison: readonly Page[] = [
  [
    { famille: 'Chambres', tva: 'taux3', ecran: 'Hôtel' },
    ['Chambre simple', 115],
    ['Chambre double', 165],
    ['Doppelzimmer mit Seesicht', 195],
    ['Suite', 260],
    ['Lit supplémentaire', 35],
    ['Taxe de séjour', 3.2, { famille: 'Bons & taxes' }],
    ['Petit-déjeuner', 18, { famille: 'Plats', tva: 'taux1' }],
    ['Chien', 15],
  ],
  [
    { famille: 'Boutique', tva: 'taux2', ecran: 'Hôtel##Boutique' },
    ['Confiture de pruneaux', 8.5, { codesBarre: codeBarre(201), stock: 40 }],
    ['Miel du village 500 g', 16, { codesBarre: codeBarre(202), stock: 22 }],
    ['Saucisson vaudois', 14.5, { codesBarre: codeBarre(203), stock: 15 }],
    ['Pot de moitié-moitié 800 g', 26, { codesBarre: codeBarre(204), stock: 12 }],
    ['Carte postale', 1.5, { codesBarre: codeBarre(205), famille: 'Divers' }],
    ['Bon cadeau 50', 50, { famille: 'Bons & taxes' }],
    ['Bon cadeau 100', 100, { famille: 'Bons & taxes' }],
    ['Consigne rendue', 0, { prixType: 'ouvert_negatif', famille: 'Divers' }],
    ['Divers', 0, { prixType: 'ouvert', famille: 'Divers' }],
  ],
];
