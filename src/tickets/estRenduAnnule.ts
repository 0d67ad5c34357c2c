/** Change that was never given, as its sale was paid in another way: it is kept as a payment of nothing. */
export function estRenduAnnule({
  typePaiement,
  montant,
}: {
  readonly typePaiement?: string | null;
  readonly montant?: number | null;
}): boolean {
  return typePaiement === 'retour' && !montant;
}
