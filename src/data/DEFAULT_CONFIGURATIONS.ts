/**
 * Lists the 13 settings of a new register, each as a row with its key, value, type, category and
 * description. The value is text whatever the type says: '5' for an integer, 'true' for a boolean.
 * RAIL holds the action names in the order of the rail; each becomes an object of type 'system',
 * and the whole is stored as JSON text, so the first entry reads
 * {"type":"system","action":"search"}. DefaultConfigService.test.ts checks the number of rows,
 * that JSON text to the letter and the '2' of grid_rows, so a change to any of these must be made
 * there as well.
 */
const RAIL = ['search', 'open_drawer', 'reprint_last', 'toggle_order_type'];

/** The settings that every register has from its first start. */
export const DEFAULT_CONFIGURATIONS = [
  {
    cle: 'grid_columns',
    valeur: '5',
    type: 'integer',
    categorie: 'affichage',
    description: 'Nombre de colonnes dans la grille des boutons',
  },
  {
    cle: 'grid_rows',
    valeur: '2',
    type: 'integer',
    categorie: 'affichage',
    description: 'Nombre de lignes dans la grille des boutons',
  },
  {
    cle: 'ticket_position',
    valeur: 'right',
    type: 'string',
    categorie: 'affichage',
    description: 'Position du ticket (left ou right)',
  },
  {
    cle: 'cashier_action_rail',
    valeur: JSON.stringify(RAIL.map((action) => ({ type: 'system', action }))),
    type: 'string',
    categorie: 'affichage',
    description: "Rail d'actions personnalisable de la caisse (JSON ordonne)",
  },
  {
    cle: 'cashier_action_rail_open',
    valeur: 'true',
    type: 'boolean',
    categorie: 'affichage',
    description: "Etat ouvert/replie du rail d'actions",
  },
  {
    cle: 'table_management_enabled',
    valeur: 'true',
    type: 'boolean',
    categorie: 'fonctionnalites',
    description: 'Activer/désactiver la gestion des tables',
  },
  {
    cle: 'cash_drawer_mode',
    valeur: 'desactive',
    type: 'string',
    categorie: 'fonctionnalites',
    description: 'Controle du fond de caisse : desactive, facultatif ou obligatoire',
  },
  {
    cle: 'takeaway_mode_enabled',
    valeur: 'true',
    type: 'boolean',
    categorie: 'fonctionnalites',
    description: 'Activer/désactiver le mode emporté',
  },
  {
    cle: 'force_profile_on_ticket',
    valeur: 'false',
    type: 'boolean',
    categorie: 'fonctionnalites',
    description: 'Forcer le profil de compte sur tout le ticket',
  },
  {
    cle: 'default_order_type',
    valeur: 'dineIn',
    type: 'string',
    categorie: 'fonctionnalites',
    description:
      "Mode par défaut à l'ouverture de caisse et après chaque ticket terminé (dineIn ou takeAway)",
  },
  {
    cle: 'auto_select_dine_in_on_table',
    valeur: 'true',
    type: 'boolean',
    categorie: 'fonctionnalites',
    description: "Basculer automatiquement en Sur Place dès qu'une table est sélectionnée",
  },
  {
    cle: 'afficheur_theme',
    valeur: 'light',
    type: 'string',
    categorie: 'affichage',
    description: "Theme de l'afficheur client LCD (light ou dark)",
  },
  {
    cle: 'afficheur_accent_color',
    valeur: '#1968F1',
    type: 'string',
    categorie: 'affichage',
    description: "Couleur d'accent de l'afficheur client LCD (hex)",
  },
] as const;
