/** Why nothing of a table can move. */
export const aucuneCommande = (table: string) => `Aucun ticket en attente trouvé pour la table ${table}`;
export const LIGNE_INTROUVABLE = 'Article introuvable dans le ticket source';
