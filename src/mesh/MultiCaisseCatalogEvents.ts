const CATALOGUE = [
  'ARTICLE_',
  'FAMILLE_',
  'SOUS_FAMILLE_',
  'ECRAN_',
  'BOUTON_',
  'IMPRIMANTE_',
  'CENTRE_',
  'MODE_PAIEMENT_',
  'REMISE_',
  'TVA_',
  'TAXE_',
  'PROFIL_TAXE_',
  'UTILISATEUR_',
  'USER_',
  'GROUPE_',
] as const;

/** Which changes concern the catalogue: each register gets it from the back office. */
export const MultiCaisseCatalogEvents = {
  isCatalogEventType(type: unknown): boolean {
    if (typeof type !== 'string') return false;
    return (
      type === 'ECRANS_SYNC' ||
      type === 'CONFIG_UPDATED' ||
      CATALOGUE.some((beginning) => type.startsWith(beginning))
    );
  },

  /** Registers tell each other only of the printers. */
  isMultiCaisseBlockedCatalog(type: unknown): boolean {
    return MultiCaisseCatalogEvents.isCatalogEventType(type) && !String(type).startsWith('IMPRIMANTE_');
  },
};
