/** The settings that the sale screen is drawn by; it follows their changes. */
export const CASHIER_CONFIG_KEYS = [
  'grid_columns',
  'grid_rows',
  'table_management_enabled',
  'takeaway_mode_enabled',
  'show_actions_on_articles',
  'default_order_type',
  'auto_select_dine_in_on_table',
  'ticket_position',
  'cashier_compact_mode',
  'article_button_height',
  'button_font_size',
  'show_price_on_article_buttons',
] as const;
