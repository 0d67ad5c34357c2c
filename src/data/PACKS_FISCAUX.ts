/*
 * Describes, as plain data, the taxes and tax profiles of a country and how they refer to each
 * other. A profile holds rules, a rule names a tax by its code, and the tax holds the rate. Under
 * the Swiss profile Normal, a sale to take away meets the rule `emporte`, which leads to
 * TAUX_REDUIT and so to 2.6 percent; the same sale under the French pack leads to 5.5. Records get
 * their identifiers through keys of QL_DEFAULT_IDS, so both countries share the identifiers of
 * what they have in common.
 */
import type { QL_DEFAULT_IDS } from './QL_DEFAULT_IDS';

/**
 * Taken from the keys of the table itself, so a misspelt key doesn't compile. It admits every key,
 * though, also that of a currency or a payment mode: the compiler won't notice a key of the wrong
 * kind.
 */
type IdKey = keyof typeof QL_DEFAULT_IDS;

/** What a country's VAT consists of. */
export type PackFiscal = {
  /**
   * Ends up in the setting `tva_entreprise` when the country is applied: FR gives TVA FR.
   */
  readonly libelleTva: string;
  /**
   * A tax must be listed here before a rule of the same pack can name it.
   */
  readonly taxes: readonly {
    /**
     * Leads to the identifier of the record. Both countries use `taxeTauxPlein`, so 8.1 percent in
     * one and 20 in the other belong to the same identifier.
     */
    readonly idKey: IdKey;
    /**
     * What the rules refer to, so it has to be unique within the pack. The same code may carry
     * another rate elsewhere: TAUX_REDUIT is 2.6 in CH and 5.5 in FR.
     */
    readonly code: string;
    /**
     * Free to differ between countries where the code is the same: TAUX_PLEIN is called Taux Plein
     * in CH and Taux Normal in FR.
     */
    readonly libelle: string;
    /** In percent. */
    readonly taux: number;
    readonly description: string;
    /**
     * Counts from 1 without gaps within the list, in the order in which the taxes are written.
     */
    readonly ordre: number;
  }[];
  /**
   * Not the same set in both countries: `profilHebergement` exists only in CH, `profilAlcool` and
   * `profilTauxParticulier` only in FR.
   */
  readonly profils: readonly {
    readonly idKey: IdKey;
    readonly nom: string;
    readonly description: string;
    /**
     * Counted apart from the taxes, again from 1. A profile may stand at another place in the
     * other country: `profilTauxPlein` is second in CH and third in FR.
     */
    readonly ordre: number;
    /**
     * Either a single rule for `tous`, or one for `sur_place` and one for `emporte`. With only one
     * of these two, the other way of selling would have no tax.
     */
    readonly regles: readonly {
      /**
       * Written out here and not taken from QL_DEFAULT_IDS. Packs share these too:
       * `regle-profil-normal-emporte` occurs in both.
       */
      readonly id: string;
      /**
       * The `code` of a tax in the same pack. Its type is plain text, so the compiler doesn't
       * notice a code that no tax has.
       */
      readonly taxeCode: string;
      readonly condition: 'sur_place' | 'emporte' | 'tous';
    }[];
  }[];
};

/** The taxes and tax profiles that a register starts with, by country. */
export const PACKS_FISCAUX: { readonly CH: PackFiscal; readonly FR: PackFiscal } = {
  CH: {
    libelleTva: 'TVA CHE',
    taxes: [
      {
        idKey: 'taxeTauxPlein',
        code: 'TAUX_PLEIN',
        libelle: 'Taux Plein',
        taux: 8.1,
        description: 'Taux plein suisse',
        ordre: 1,
      },
      {
        idKey: 'taxeTauxReduit',
        code: 'TAUX_REDUIT',
        libelle: 'Taux Réduit',
        taux: 2.6,
        description: 'Taux réduit suisse',
        ordre: 2,
      },
      {
        idKey: 'taxeTauxSpecial',
        code: 'TAUX_SPECIAL',
        libelle: 'Taux Spécial',
        taux: 3.8,
        description: 'Taux spécial suisse (hébergement)',
        ordre: 3,
      },
      {
        idKey: 'taxeNonSoumis',
        code: 'NON_SOUMIS',
        libelle: 'Non Soumis',
        taux: 0,
        description: 'Exonéré de TVA',
        ordre: 4,
      },
    ],
    profils: [
      {
        idKey: 'profilNormal',
        nom: 'Normal',
        description: 'Profil de taxe standard',
        ordre: 1,
        regles: [
          { id: 'regle-profil-normal-sur-place', taxeCode: 'TAUX_PLEIN', condition: 'sur_place' },
          { id: 'regle-profil-normal-emporte', taxeCode: 'TAUX_REDUIT', condition: 'emporte' },
        ],
      },
      {
        idKey: 'profilTauxPlein',
        nom: 'Taux Plein',
        description: 'Profil de taxe avec taux plein pour tous les profils',
        ordre: 2,
        regles: [{ id: 'regle-profil-taux-plein', taxeCode: 'TAUX_PLEIN', condition: 'tous' }],
      },
      {
        idKey: 'profilTauxReduit',
        nom: 'Taux Réduit',
        description: 'Profil de taxe avec taux réduit pour tous les profils',
        ordre: 3,
        regles: [{ id: 'regle-profil-taux-reduit', taxeCode: 'TAUX_REDUIT', condition: 'tous' }],
      },
      {
        idKey: 'profilHebergement',
        nom: 'Hébergement',
        description: "Profil de taxe pour services d'hébergement",
        ordre: 4,
        regles: [{ id: 'regle-profil-hebergement', taxeCode: 'TAUX_SPECIAL', condition: 'tous' }],
      },
      {
        idKey: 'profilNonSoumis',
        nom: 'Non Soumis',
        description: 'Profil de taxe pour articles non soumis à la TVA',
        ordre: 5,
        regles: [{ id: 'regle-profil-non-soumis', taxeCode: 'NON_SOUMIS', condition: 'tous' }],
      },
    ],
  },
  FR: {
    libelleTva: 'TVA FR',
    taxes: [
      {
        idKey: 'taxeTauxPlein',
        code: 'TAUX_PLEIN',
        libelle: 'Taux Normal',
        taux: 20,
        description: 'Taux normal français',
        ordre: 1,
      },
      {
        idKey: 'taxeTauxIntermediaire',
        code: 'TAUX_INTERMEDIAIRE',
        libelle: 'Taux Intermédiaire',
        taux: 10,
        description: 'Restauration sur place, hébergement',
        ordre: 2,
      },
      {
        idKey: 'taxeTauxReduit',
        code: 'TAUX_REDUIT',
        libelle: 'Taux Réduit',
        taux: 5.5,
        description: 'Produits alimentaires à emporter',
        ordre: 3,
      },
      {
        idKey: 'taxeTauxParticulier',
        code: 'TAUX_PARTICULIER',
        libelle: 'Taux Particulier',
        taux: 2.1,
        description: 'Presse, certains médicaments',
        ordre: 4,
      },
      {
        idKey: 'taxeNonSoumis',
        code: 'NON_SOUMIS',
        libelle: 'Non Soumis',
        taux: 0,
        description: 'Exonéré de TVA',
        ordre: 5,
      },
    ],
    profils: [
      {
        idKey: 'profilNormal',
        nom: 'Normal',
        description: 'Restauration : 10 % sur place, 5.5 % à emporter',
        ordre: 1,
        regles: [
          { id: 'regle-profil-normal-sur-place', taxeCode: 'TAUX_INTERMEDIAIRE', condition: 'sur_place' },
          { id: 'regle-profil-normal-emporte', taxeCode: 'TAUX_REDUIT', condition: 'emporte' },
        ],
      },
      {
        idKey: 'profilAlcool',
        nom: 'Alcool',
        description: 'Boissons alcoolisées, taux normal quel que soit le mode',
        ordre: 2,
        regles: [{ id: 'regle-profil-alcool', taxeCode: 'TAUX_PLEIN', condition: 'tous' }],
      },
      {
        idKey: 'profilTauxPlein',
        nom: 'Taux Plein',
        description: 'Taux normal pour tous les modes de consommation',
        ordre: 3,
        regles: [{ id: 'regle-profil-taux-plein', taxeCode: 'TAUX_PLEIN', condition: 'tous' }],
      },
      {
        idKey: 'profilTauxReduit',
        nom: 'Taux Réduit',
        description: 'Taux réduit pour tous les modes de consommation',
        ordre: 4,
        regles: [{ id: 'regle-profil-taux-reduit', taxeCode: 'TAUX_REDUIT', condition: 'tous' }],
      },
      {
        idKey: 'profilTauxParticulier',
        nom: 'Taux Particulier',
        description: 'Presse et médicaments remboursables',
        ordre: 5,
        regles: [{ id: 'regle-profil-taux-particulier', taxeCode: 'TAUX_PARTICULIER', condition: 'tous' }],
      },
      {
        idKey: 'profilNonSoumis',
        nom: 'Non Soumis',
        description: 'Profil de taxe pour articles non soumis à la TVA',
        ordre: 6,
        regles: [{ id: 'regle-profil-non-soumis', taxeCode: 'NON_SOUMIS', condition: 'tous' }],
      },
    ],
  },
};
