/**
 * The identifiers of the records that every register starts with. They are the same on every register and in
 * the back office, so that two registers' first records are recognised as one.
 */
export const QL_DEFAULT_IDS = {
  deviseChf: 'ql-default-devise-chf',
  deviseEur: 'ql-default-devise-eur',
  modeEspeces: 'ql-default-mode-especes',
  modeCarte: 'ql-default-mode-carte',
  modeCheque: 'ql-default-mode-cheque',
  modePourboireEspeces: 'ql-default-mode-pourboire-especes',
  modePourboireTpe: 'ql-default-mode-pourboire-tpe',
  taxeTauxPlein: 'taxe-TAUX_PLEIN',
  taxeTauxReduit: 'taxe-TAUX_REDUIT',
  taxeTauxSpecial: 'taxe-TAUX_SPECIAL',
  taxeNonSoumis: 'taxe-NON_SOUMIS',
  taxeTauxIntermediaire: 'taxe-TAUX_INTERMEDIAIRE',
  taxeTauxParticulier: 'taxe-TAUX_PARTICULIER',
  profilNormal: 'profil-normal',
  profilTauxPlein: 'profil-taux-plein',
  profilTauxReduit: 'profil-taux-reduit',
  profilHebergement: 'profil-hebergement',
  profilNonSoumis: 'profil-non-soumis',
  profilAlcool: 'profil-alcool',
  profilTauxParticulier: 'profil-taux-particulier',
  groupeManager: 'manager',
  groupeResponsable: 'responsable',
  groupeCaissier: 'caissier',
} as const;
