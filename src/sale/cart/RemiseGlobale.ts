/** A discount on the whole cart, after those of its lines. */
export type RemiseGlobale = {
  /** "pourcentage" or "montant"; any other takes nothing off. */
  readonly type: string;
  readonly valeur: number;
  readonly libelle: string;
};
