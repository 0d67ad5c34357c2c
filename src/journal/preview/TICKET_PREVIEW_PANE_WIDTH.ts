/** Of the receipt beside the journal. */
export const TICKET_PREVIEW_PANE_WIDTH = 520;
