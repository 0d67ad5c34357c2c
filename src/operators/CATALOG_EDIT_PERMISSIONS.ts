/** What it takes to change the catalogue from the sale screen; `cloud` while the back office owns it. */
export const CATALOG_EDIT_PERMISSIONS = {
  modifier: 'ARTICLES_MODIFIER',
  creer: 'ARTICLES_CREER',
  cloud: 'PROGRAMMATION_CAISSE_EDITER',
} as const;
