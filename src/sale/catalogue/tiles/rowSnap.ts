/** Scrolling comes to rest at the top of a row. Apart, because react-native's types don't know these styles. */
export const RESTS_ON_ROWS: object = { scrollSnapType: 'y proximity' };
export const IS_ROW: object = { scrollSnapAlign: 'start' };
