/**
 * The two widths of a sidebar: with texts, and with icons only.
 */
export const SIDEBAR_WIDTH = { expanded: 280, collapsed: 60 } as const;
