/*
 * Reduces a cart to a JSON text that can be compared with `===`. Lines and their options are each
 * put in order by a text key, and amounts pass through `numberText` first.
 */
import type { CartItem } from './CartItem';
import { numberText } from './numberText';
import type { RemiseGlobale } from './RemiseGlobale';
import { textInOrder } from './textInOrder';

/**
 * Puts the options of one line in order too, so the sequence in which they were chosen makes no
 * difference.
 */
function signedOptions({ article }: CartItem) {
  const options = (article.sousArticles ?? []).map(({ libelle, quantite, prixUnitaire }) => ({
    libelle: libelle ?? '',
    quantite: quantite ?? 0,
    prixUnitaire: numberText(prixUnitaire),
  }));
  return textInOrder(
    options,
    ({ libelle, quantite, prixUnitaire }) => `${libelle}_${quantite}_${prixUnitaire}`,
  );
}

/** Equal for two carts that sell the same, whatever the order of their lines; the notes of lines don't count. */
export function buildCartSignature(
  items: readonly CartItem[],
  remiseGlobale: RemiseGlobale | null,
  note: string | null = null,
): string {
  // Names each field that counts; one left out here, such as `commentaire`, can change without
  // changing the signature.
  const lines = items.map((item) => ({
    articleId: item.article?.id ?? null,
    quantity: item.quantity ?? 0,
    prixUnitaire: numberText(item.prixUnitaire),
    prixUnitaireBase: numberText(item.prixUnitaireBase),
    remise: numberText(item.remise),
    total: numberText(item.total),
    tauxTva: numberText(item.tauxTva),
    montantTva: numberText(item.montantTva),
    niveauSuite: item.niveauSuite ?? 0,
    sousArticles: signedOptions(item),
  }));
  // The whole line ends the sorting key, so lines alike in article, quantity, total and course
  // still get a fixed order.
  return JSON.stringify({
    items: textInOrder(
      lines,
      (line) =>
        `${line.articleId}_${line.quantity}_${line.total}_${line.niveauSuite}_${JSON.stringify(line)}`,
    ),
    remiseGlobale: remiseGlobale && {
      type: remiseGlobale.type ?? null,
      valeur: numberText(remiseGlobale.valeur),
      libelle: remiseGlobale.libelle ?? null,
    },
    note,
  });
}
