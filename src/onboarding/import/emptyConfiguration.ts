/*
 * Builds a fresh configuration with empty lists, a receipt header for Switzerland and three VAT
 * rates given in percent, as 8.1.
 */
import type { ConfigurationFile } from './ConfigurationFile';

/** What a new register is programmed with. */
export function emptyConfiguration(): ConfigurationFile {
  // Read once, so that the creation and the modification date of a new configuration are equal.
  const now = new Date().toISOString();
  return {
    nom: 'Nouvelle Configuration',
    dateCreation: now,
    derniereModification: now,
    enteteTicket: {
      nomEntreprise: '',
      adresse: '',
      telephone: '',
      email: '',
      siteWeb: '',
      pays: 'CH',
      messageAccueil: 'Merci de votre visite !',
    },
    utilisateurs: [],
    articles: [],
    familles: [],
    ecrans: [],
    tva: {
      taux1: 8.1,
      taux2: 2.6,
      taux3: 3.8,
      libelleTaux1: 'Taux normal',
      libelleTaux2: 'Taux réduit',
      libelleTaux3: 'Taux spécial',
    },
  };
}
