/** Of the panel beside the operators on a wide window. */
export const SIDE_PANEL_WIDTH = 400;
