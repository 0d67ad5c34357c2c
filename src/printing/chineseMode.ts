/** Between these two orders a printer reads two bytes for each character. */
export const CHINESE_ON = '\x1c&';
export const CHINESE_OFF = '\x1c.';
