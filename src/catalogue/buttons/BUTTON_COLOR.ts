/** Of new buttons and screens, until another is chosen. */
export const BUTTON_COLOR = '#2D4469';
