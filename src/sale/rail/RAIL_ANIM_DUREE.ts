/** How many milliseconds the rail takes to open or close. */
export const RAIL_ANIM_DUREE = 130;
