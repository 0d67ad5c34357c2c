/**
 * French texts for shared buttons, the number of users and the article search.
 */
export const shell = {
  'common.error': 'Erreur',
  'common.cancel': 'Annuler',
  'users.groupRow.userCount_one': '{{count}} utilisateur',
  'users.groupRow.userCount_other': '{{count}} utilisateurs',
  'topBar.search.articleAdded': 'Article ajouté : {{name}}',
} as const;
