import { exactAmount } from '../../data/money/roundToStep';
import type { CartItem } from '../CartItem';
import { resolveNiveauSuite } from '../courses/courses';
import type { Addition } from '../TicketAction';
import { chiffrerLigne } from './chiffrerLigne';
import { cleanArticle } from './cleanArticle';
import { estPrixOuvert } from './estPrixOuvert';

function prixDesOptions({ article }: Addition): number {
  return (article.sousArticles ?? []).reduce(
    (sum, { prixUnitaire, quantite }) => sum + (prixUnitaire ?? 0) * (quantite ?? 1),
    0,
  );
}

/** The price that was typed for a unit with its options, when there is no other that it could lower or raise. */
function prixSaisi(addition: Addition, prixCatalogue: number): number | null {
  const { article, customPrice, remiseDirecte, prixOriginalLibre } = addition;
  if (prixCatalogue === 0 && remiseDirecte != null) return prixOriginalLibre || (customPrice ?? null);
  if (prixCatalogue === 0 || (estPrixOuvert(article) && remiseDirecte == null)) return customPrice ?? null;
  return null;
}

/** The line that an addition makes when no other takes it in. */
export function creerLigne(addition: Addition, niveauCourant: number): CartItem {
  const { article, quantity, customPrice = null, remiseDirecte } = addition;
  const options = prixDesOptions(addition);
  const saisi = prixSaisi(addition, (article.prix ?? 0) + options);
  // Below 0 where the options cost more than was typed. As a discount, that would end with the next one on the line.
  const prix = saisi === null ? (article.prix ?? 0) : exactAmount(saisi - options);
  const prixUnitaire = exactAmount(prix + options);
  const ecart = customPrice !== null && prixUnitaire > 0 ? prixUnitaire - customPrice : 0;
  // What binary fractions leave between two equal prices is no discount.
  const remise = remiseDirecte ?? (exactAmount(ecart) === 0 ? 0 : ecart * quantity);
  const ligne: CartItem = {
    itemId: `item_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`,
    article: { ...cleanArticle(article), prix },
    quantity,
    quantityOnHold: 0,
    prixUnitaire,
    prixUnitaireBase: prix,
    remise,
    total: 0,
    tauxTva: addition.tauxTva ?? 0,
    montantTva: 0,
    customPrice,
    niveauSuite: resolveNiveauSuite(addition.niveauSuiteDefaut, null, niveauCourant),
    commentaire: null,
  };
  return chiffrerLigne(ligne, quantity, remise);
}
