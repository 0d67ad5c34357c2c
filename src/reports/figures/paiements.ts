import type { PaiementDeVente } from './Vente';

/** For a sale without an operator, a payment or a payment mode. */
export const NON_SPECIFIE = 'Non spécifié';

/** In which row a payment counts, and what it is worth in the row's currency and in the register's. */
export function classer({ mode, devise, montant, montantDevise }: PaiementDeVente, deviseActive: string) {
  const isForeign = Boolean(devise) && montantDevise !== null;
  const row = { mode: mode?.libelle || NON_SPECIFIE, devise: isForeign ? devise! : deviseActive };
  return { ...row, key: `${row.mode}_${row.devise}`, montant: isForeign ? montantDevise : montant };
}

/** As in "VISA"; null for a payment without a card. */
export function marqueDeCarte({ recusCB }: Pick<PaiementDeVente, 'recusCB'>): string | null {
  for (const { brandName } of recusCB) if (brandName?.trim()) return brandName.trim().toUpperCase();
  return null;
}
