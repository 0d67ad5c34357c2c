type Place = { readonly largeur: number; readonly hauteur: number; readonly visuelsPendantVente: unknown };

/** Whether pictures stand beside the bill: they need a wide window. */
export const placeVisuelsPendantVente = ({ largeur, hauteur, visuelsPendantVente }: Place): boolean =>
  visuelsPendantVente === true && largeur > hauteur && largeur >= 900;
