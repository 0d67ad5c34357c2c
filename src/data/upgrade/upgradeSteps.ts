/*
 * Lists the changes that bring the data of an older database up to date. A step applies when the
 * stored version is lower than its `below`: a file at 17 skips the step for 17 and gets the one
 * for 18. Most steps are a single SQL statement over a table; the currencies and the Swiss taxes
 * are created through the object store instead.
 */
import { createFirstDevises } from '../money/createDeviseFromCode';
import type { Upgrade } from '../store/StoreConfiguration';
import { seedSwissTaxes } from './seedSwissTaxes';

/**
 * A value that a step gives to a new required field must match the one in `ADDED_FIELDS`, which
 * serves single records of the same age.
 */
export type UpgradeStep = {
  /** Runs on files stored with a lower version than this. */
  readonly below: number;
  run(upgrade: Upgrade): void;
};

/**
 * Wraps a fixed statement as a step; it names tables and columns as they are stored.
 */
const sql = (below: number, statement: string): UpgradeStep => ({
  below,
  run: (upgrade) => upgrade.run(statement),
});

/** In the order in which they run. */
export const upgradeSteps: readonly UpgradeStep[] = [
  sql(4, `DELETE FROM "Famille_centresProduction"`),
  sql(5, `UPDATE "Imprimante" SET "statutConnexion" = 'non_testee', "dateTestConnexion" = NULL`),
  sql(8, `UPDATE "Imprimante" SET "isImprimanteCaisse" = 0`),
  sql(9, `UPDATE "LigneTicket" SET "quantiteEnAttente" = 0`),
  {
    below: 11,
    run({ realm }) {
      // Must come first, or the old currencies would remain beside the new ones.
      realm.deleteAll('Devise');
      createFirstDevises(realm);
    },
  },
  sql(12, `UPDATE "ModePaiement" SET "library" = 'ionicons'`),
  { below: 14, run: ({ realm }) => seedSwissTaxes(realm) },
  sql(18, `UPDATE "Ticket" SET "dateComptable" = "dateCreation", "quantitesImprimees" = '{}'`),
  sql(17, `UPDATE "Ticket" SET "codecaisse" = 1, "termine" = 1, "table" = NULL`),
  sql(19, `UPDATE "Article" SET "prixType" = 'unique', "typeArticle" = 'normal', "articleParent" = NULL`),
  sql(
    23,
    `UPDATE "PaiementTicket" SET "ticket" = "Ticket"."_n" FROM "Ticket" WHERE "Ticket"."id" = "ticketId"`,
  ),
  sql(24, `UPDATE "PaiementTicket" SET "typePaiement" = iif("montant" < 0, 'retour', 'normal')`),
  sql(
    27,
    `UPDATE "PaiementTicket"
     SET "montantDevise" = NULL, "devise" = NULL, "tauxChange" = NULL, "renduDevise" = NULL, "renduCHF" = NULL`,
  ),
  sql(33, `UPDATE "CentreProduction" SET "imprimerSeparateurPlats" = 1`),
  sql(36, `UPDATE "AfficheurClient" SET "modele" = 'VFD'`),
  sql(37, `UPDATE "Ticket" SET "exporte" = 0, "dateExport" = NULL`),
  sql(38, `UPDATE "Utilisateur" SET "nfcCardId" = NULL`),
  sql(39, `UPDATE "Ticket" SET "compteurImpressionsTicket" = 0, "compteurImpressionsNote" = 0`),
  sql(45, `UPDATE "LigneTicket" SET "niveauSuite" = 0`),
  sql(45, `UPDATE "Ticket" SET "niveauCourant" = 0`),
  sql(
    46,
    `UPDATE "SousArticle" SET "articleId" = NULL, "montantTVA" = 0, "montantTTC" = 0, "tauxTVA" =
       coalesce((SELECT "tauxTVA" FROM "LigneTicket" WHERE "_n" = "SousArticle"."ligneTicket"), 0)`,
  ),
];
