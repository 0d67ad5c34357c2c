/**
 * Required fields that a record from before them lacks, and what it gets there: the same as `upgradeSteps` give to a
 * database of that age. The VAT of an option is then that of its line.
 */
export const ADDED_FIELDS: Readonly<Record<string, Readonly<Record<string, unknown>>>> = {
  Article: { prixType: 'unique', typeArticle: 'normal' },
  LigneTicket: { quantiteEnAttente: 0, niveauSuite: 0 },
  SousArticle: { tauxTVA: 0, montantTVA: 0, montantTTC: 0 },
  CentreProduction: { imprimerSeparateurPlats: true },
  AfficheurClient: { modele: 'VFD' },
};
