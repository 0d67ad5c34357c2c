/**
 * One shared orange, written once for whoever draws with it.
 */
export const SUNMI_ORANGE = '#FF7019';
