/*
 * Declares the built-in tiles as data: what each looks like and what must hold before it is
 * offered. The flags carry no logic themselves; the code that builds the rail and its
 * configuration dialog reads them. A new action needs its id in the union and an entry in the
 * list, and the rail's table of handlers must then cover it too.
 */
import type { TextKey } from '../../i18n/TextKey';

/**
 * These ids are also what a stored rail entry holds, so renaming one affects configurations that
 * are already saved.
 */
export type SystemActionId =
  | 'search'
  | 'open_drawer'
  | 'reprint_last'
  | 'print_note'
  | 'table_transfer'
  | 'manual_discount'
  | 'toggle_order_type'
  | 'separate_note'
  | 'ticket_note'
  | 'cash_session'
  | 'floor_plan'
  | 'catalog_edit';

/**
 * The flags add up: `separate_note` sets three of them and needs a stored ticket, items and a
 * table together. An entry without any, such as `search`, asks for nothing.
 */
export type SystemAction = {
  readonly id: SystemActionId;
  readonly icon: string;
  /**
   * A translation key and not a text, so the label is looked up when it is drawn.
   */
  readonly labelKey: TextKey;
  /** The tile is hidden unless everything that it needs is there. */
  readonly needsPending?: boolean;
  readonly needsItems?: boolean;
  readonly needsAmount?: boolean;
  readonly needsTakeaway?: boolean;
  readonly needsTable?: boolean;
  readonly needsCashSession?: boolean;
  readonly needsFloorPlan?: boolean;
  readonly needsCatalogEdit?: boolean;
  /** Shown whenever it is available, and not for the operator to configure. */
  readonly pinned?: boolean;
  /**
   * Unlike the needs above, this keeps the tile in view and only blocks it.
   */
  readonly disabledWhenTable?: boolean;
};

/** The tiles that the register brings, in the order in which they are offered. */
export const SYSTEM_ACTIONS: readonly SystemAction[] = [
  { id: 'search', icon: 'search-outline', labelKey: 'ticket.components.actionRail.actions.search' },
  { id: 'open_drawer', icon: 'cash-outline', labelKey: 'ticket.components.actionRail.actions.openDrawer' },
  { id: 'reprint_last', icon: 'print-outline', labelKey: 'ticket.components.actionRail.actions.reprintLast' },
  {
    id: 'print_note',
    icon: 'document-text-outline',
    labelKey: 'ticket.components.actionRail.actions.printNote',
    needsPending: true,
  },
  {
    id: 'table_transfer',
    icon: 'swap-horizontal-outline',
    labelKey: 'ticket.components.actionRail.actions.tableTransfer',
    needsPending: true,
  },
  {
    id: 'manual_discount',
    icon: 'pricetag-outline',
    labelKey: 'ticket.components.actionRail.actions.manualDiscount',
    needsAmount: true,
  },
  {
    id: 'toggle_order_type',
    icon: 'repeat-outline',
    labelKey: 'ticket.components.actionRail.actions.orderType',
    needsTakeaway: true,
  },
  {
    id: 'separate_note',
    icon: 'git-branch-outline',
    labelKey: 'ticket.components.actionRail.actions.separateNote',
    needsPending: true,
    needsItems: true,
    needsTable: true,
  },
  { id: 'ticket_note', icon: 'create-outline', labelKey: 'ticket.components.actionRail.actions.ticketNote' },
  {
    id: 'cash_session',
    icon: 'wallet-outline',
    labelKey: 'cashSession.railAction',
    needsCashSession: true,
    pinned: true,
  },
  {
    id: 'floor_plan',
    icon: 'grid-outline',
    labelKey: 'floorPlan.railAction',
    needsFloorPlan: true,
    disabledWhenTable: true,
  },
  {
    id: 'catalog_edit',
    icon: 'create-outline',
    labelKey: 'cashier.editMode.railAction',
    needsCatalogEdit: true,
  },
];
