import type { CartItem } from './CartItem';
import type { RemiseGlobale } from './CartTotals';

/** How signatures write an amount, so that the noise of binary fractions makes no difference. */
function numberText(value: number | null | undefined): string {
  return Number(value ?? 0).toFixed(4);
}

/** The records in the language's order of the text that each of them gives. */
function textInOrder<R>(records: readonly R[], textOf: (record: R) => string): R[] {
  return records
    .map((record) => ({ record, text: textOf(record) }))
    .sort((a, b) => a.text.localeCompare(b.text))
    .map(({ record }) => record);
}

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

export type PaiementSigne = {
  readonly modePaiement?: string | { readonly id: string } | null;
  readonly montant?: number | null;
};

/** Equal for the same payments in any order. */
export function buildPaiementsSignature(paiements: readonly PaiementSigne[] | null | undefined): string {
  const records = (paiements ?? []).map(({ modePaiement, montant }) => ({
    modePaiementId: (typeof modePaiement === 'object' ? modePaiement?.id : modePaiement) ?? null,
    montant: numberText(montant),
  }));
  return JSON.stringify(
    textInOrder(records, ({ modePaiementId, montant }) => `${modePaiementId}_${montant}`),
  );
}
