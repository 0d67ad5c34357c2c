/** What can be typed at the log-in. */
export const PIN = /^\d{1,6}$/;
