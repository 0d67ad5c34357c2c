/** Of a small window notices take no more than this: the rest of a long message is scrolled to. */
export const TOAST_ROOM_HEIGHT = 120;
