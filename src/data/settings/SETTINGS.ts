/** How a setting's row is filed when it is first written. */
type Filing = {
  /**
   * Only a label on the row: `valeur` stays a text whatever stands here. `seedConfigurations` puts
   * 'string' first and spreads the filing over it, so `grid_rows` becomes an 'integer' with the
   * text '2'. `meaningOf` doesn't look at this either: `tim_port` has no type here, yet is read as
   * a number because its default is all digits.
   */
  readonly type?: 'string' | 'integer' | 'boolean';
  /**
   * 'general' isn't among these, as it is what leaving the category out stands for.
   * `seedConfigurations` adds no category of its own, so a setting that joins its list has to
   * bring one from here, as those in it now do.
   */
  readonly categorie?: 'affichage' | 'fonctionnalites' | 'caisse' | 'peripheriques' | 'tpe' | 'ticket';
  /**
   * Goes into the row when that is created. `seedConfigurations` passes over a setting that
   * already has a row, so a text reworded here doesn't reach the rows it finds.
   */
  readonly description?: string;
  /**
   * Has no effect on seeded rows: `seedConfigurations` writes its own `obligatoire: false` after
   * spreading the filing.
   */
  readonly obligatoire?: boolean;
};

/**
 * Spread into an entry, which then adds its type and description. Without `as const` the category
 * would widen to `string`, and `satisfies` would refuse the entries built on it.
 * `afficheur_logo_path` has nothing to add and is this very object, not a copy.
 */
const shown = { categorie: 'affichage' } as const;
/**
 * An entry built on this with type 'boolean' isn't yet a switch: `isOn` accepts only what
 * `SWITCHES` in `meaningOf` names. The reverse holds too, as `plan_salle_active` is a switch there
 * and has an empty filing here.
 */
const feature = { categorie: 'fonctionnalites' } as const;
/**
 * For the badge reader's settings. Those of the customer display stand under the same heading
 * further down, but are filed with `shown`.
 */
const peripheral = { categorie: 'peripheriques' } as const;
/**
 * The key is given again because a function can't see which property its result goes to. The
 * compiler takes any text, so a slip would only show in the description. `terminal('tim_port')`
 * gives the category 'tpe' and the description 'Configuration TPE - tim_port', without a type.
 */
const terminal = (cle: string) => ({ categorie: 'tpe', description: `Configuration TPE - ${cle}` }) as const;

/** Every setting of the register. One without a filing of its own is a general text. */
export const SETTINGS = {
  // The business, and what its receipts begin and end with.
  code_caisse: {},
  nom_entreprise: { description: "Nom de l'entreprise", obligatoire: true },
  adresse_entreprise: { description: "Adresse de l'entreprise" },
  ville_entreprise: {},
  telephone_entreprise: { description: "Téléphone de l'entreprise" },
  email_entreprise: { description: "Email de l'entreprise" },
  site_web_entreprise: { description: "Site web de l'entreprise" },
  numero_tva: {},
  message_accueil: { categorie: 'ticket', description: "Message d'accueil sur le ticket" },
  pays: { description: 'Pays', obligatoire: true },
  tva_entreprise: { description: "Type de TVA de l'entreprise", obligatoire: true },
  devise_defaut: {},
  accounting_day_settings: {},
  date_confirmee: {},
  quick_payment_mode_id: {},
  sorvak_profile_flags: {},

  // The sale screen.
  grid_columns: {
    ...shown,
    type: 'integer',
    description: 'Nombre de colonnes dans la grille des boutons',
  },
  grid_rows: { ...shown, type: 'integer', description: 'Nombre de lignes dans la grille des boutons' },
  ticket_position: { ...shown, description: 'Position du ticket (left ou right)' },
  article_button_height: { ...shown, description: "Hauteur des boutons d'articles (normal, x2, x3)" },
  button_font_size: {
    ...shown,
    description: 'Taille de police des boutons (small, normal, large, xlarge)',
  },
  show_price_on_article_buttons: {
    ...shown,
    type: 'boolean',
    description: "Afficher le prix sur les boutons d'articles",
  },
  cashier_action_rail: {
    ...shown,
    description: "Rail d'actions personnalisable de la caisse (JSON ordonne)",
  },
  cashier_action_rail_open: {
    ...shown,
    type: 'boolean',
    description: "Etat ouvert/replie du rail d'actions",
  },

  // What the register does.
  table_management_enabled: {
    ...feature,
    type: 'boolean',
    description: 'Activer/désactiver la gestion des tables',
  },
  cash_drawer_mode: {
    ...feature,
    description: 'Controle du fond de caisse : desactive, facultatif ou obligatoire',
  },
  takeaway_mode_enabled: {
    ...feature,
    type: 'boolean',
    description: 'Activer/désactiver le mode emporté',
  },
  force_profile_on_ticket: {
    ...feature,
    type: 'boolean',
    description: 'Forcer le profil de compte sur tout le ticket',
  },
  default_order_type: {
    ...feature,
    description:
      "Mode par défaut à l'ouverture de caisse et après chaque ticket terminé (dineIn ou takeAway)",
  },
  auto_select_dine_in_on_table: {
    ...feature,
    type: 'boolean',
    description: "Basculer automatiquement en Sur Place dès qu'une table est sélectionnée",
  },
  show_actions_on_articles: {
    ...feature,
    type: 'boolean',
    description: "Afficher les actions sur l'onglet Articles de la caisse",
  },
  cashier_compact_mode: {
    ...feature,
    type: 'boolean',
    description: 'Activer le mode caisse compact sur mobile',
  },
  auto_logout_after_ticket: {
    ...feature,
    type: 'boolean',
    description:
      "Déconnecter automatiquement l'utilisateur après l'encaissement ou la mise en attente d'un ticket",
  },
  auto_finalize_delay: {
    ...feature,
    type: 'integer',
    description: 'Délai de fermeture automatique du modal de finalisation (secondes)',
  },
  auto_finalize_keep_open_on_change: {
    ...feature,
    type: 'boolean',
    description: 'Garder le modal de finalisation ouvert si rendu monnaie',
  },
  refund_libre_taponmobile_enabled: {},
  plan_salle_active: {},
  floor_plan_last_view: {},
  gestion_suites_active: {},
  niveaux_suite_libelles: {},

  // Printing.
  auto_print_ticket: {
    categorie: 'caisse',
    type: 'boolean',
    description: 'Impression automatique du ticket à la finalisation',
  },
  imprimante_ticket_id: {},
  ticket_logo_enabled: {},
  ticket_header_layout_v1: {},
  print_total_ttc_eur_enabled: {},

  // Payment terminals.
  tpe_model: terminal('tpe_model'),
  tim_connection_mode: terminal('tim_connection_mode'),
  tim_terminal_id: terminal('tim_terminal_id'),
  tim_ip_address: terminal('tim_ip_address'),
  tim_port: terminal('tim_port'),
  tim_tip_allowed: terminal('tim_tip_allowed'),
  tim_dcc_allowed: terminal('tim_dcc_allowed'),
  tim_integrator_id: terminal('tim_integrator_id'),
  nexi_ip_address: terminal('nexi_ip_address'),
  nexi_port: terminal('nexi_port'),
  nexi_port_channel1: terminal('nexi_port_channel1'),
  nexi_workstation_id: terminal('nexi_workstation_id'),
  yavin_local_host: terminal('yavin_local_host'),
  /** How some terminals' settings once named `code_caisse`. */
  codecaisse: {},

  // Other devices.
  afficheur_theme: { ...shown, description: "Theme de l'afficheur client LCD (light ou dark)" },
  afficheur_accent_color: { ...shown, description: "Couleur d'accent de l'afficheur client LCD (hex)" },
  afficheur_logo_path: shown,
  dallas_badge_enabled: {
    ...peripheral,
    type: 'boolean',
    description: 'Activer le lecteur de badge Dallas en emulation clavier',
  },
  dallas_badge_prefix: { ...peripheral, description: 'Prefixe des trames du lecteur de badge Dallas' },
  dallas_badge_off_token: {
    ...peripheral,
    description: 'Charge utile signalant le retrait du badge Dallas',
  },

  // Other registers, the back office and backups.
  multicaisse_enabled: {},
  multicaisse_server_ip: {},
  assigned_config_name: { description: 'Nom de la configuration assignee par le back-office' },
  bo_wipe_sales_epoch_applied: {},
  bo_wipe_full_epoch_applied: {},
  bo_wipe_target: {},
  bo_wipe_ack_pending: {},
  backup_selected_volume_path: {},
} as const satisfies Readonly<Record<string, Filing>>;

/** The settings, and the rows in which a counter or the state of one ticket is kept. */
export type SettingKey = keyof typeof SETTINGS | `ticket_sequence_caisse_${string}` | `sep_conv_${string}`;

/** What is particular about the setting's new row; `writeSetting` knows the rest. */
export function filingOf(cle: keyof typeof SETTINGS): Filing {
  // Returned as a `Filing`, so that a caller can ask for any field even where the entry is `{}`,
  // as for `code_caisse`; what is absent is then undefined. Counter and ticket rows, such as
  // `sep_conv_` ones, have no entry and must be told apart before the call. This is the shared
  // entry itself: copy it before adding to it.
  return SETTINGS[cle];
}
