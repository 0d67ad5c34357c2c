/** Everything that a group may be allowed to do, by code. */
export const PERMISSIONS = {
  VENTE_CREER: { categorie: 'VENTE', nom: 'Créer une vente', description: 'Créer de nouveaux tickets' },
  VENTE_MODIFIER: {
    categorie: 'VENTE',
    nom: 'Modifier une vente',
    description: 'Modifier les tickets existants',
  },
  VENTE_SUPPRIMER: { categorie: 'VENTE', nom: 'Supprimer une vente', description: 'Supprimer des tickets' },
  VENTE_ANNULER: { categorie: 'VENTE', nom: 'Annuler une vente', description: 'Annuler des tickets' },
  ARTICLES_VOIR: {
    categorie: 'GESTION',
    nom: 'Voir les articles',
    description: 'Consulter la liste des articles',
  },
  ARTICLES_CREER: {
    categorie: 'GESTION',
    nom: 'Créer des articles',
    description: 'Ajouter de nouveaux articles',
  },
  ARTICLES_MODIFIER: {
    categorie: 'GESTION',
    nom: 'Modifier des articles',
    description: 'Modifier les articles existants',
  },
  ARTICLES_SUPPRIMER: {
    categorie: 'GESTION',
    nom: 'Supprimer des articles',
    description: 'Supprimer des articles',
  },
  PROGRAMMATION_CAISSE_EDITER: {
    categorie: 'GESTION',
    nom: 'Éditer la programmation depuis la caisse',
    description: 'Modifier articles et boutons depuis la caisse en BO complet',
  },
  UTILISATEURS_GERER: {
    categorie: 'ADMINISTRATION',
    nom: 'Gérer les utilisateurs',
    description: 'Créer et modifier les utilisateurs',
  },
  GROUPES_GERER: {
    categorie: 'ADMINISTRATION',
    nom: 'Gérer les groupes',
    description: 'Créer et modifier les groupes',
  },
  CONFIGURATION_MODIFIER: {
    categorie: 'ADMINISTRATION',
    nom: 'Modifier la configuration',
    description: 'Modifier les paramètres système',
  },
  RAPPORTS_VOIR: {
    categorie: 'ADMINISTRATION',
    nom: 'Voir les rapports',
    description: 'Consulter les rapports de vente',
  },
} as const;
