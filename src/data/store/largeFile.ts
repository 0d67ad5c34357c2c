/** From this size on the page fetches of the database file what it needs, and as much more as it keeps. */
export const isLarge = (total: number) => total >= 256 * 1024 * 1024;

/** So many bytes of a large file the page keeps, beside what it has written itself. */
export const KEPT_AT_MOST = 512 * 1024 * 1024;

/** How long the log of a large file grows before it is brought into it, in bytes. */
export const LOG_AT_MOST = 200 * 1024 * 1024;

/** The same where somebody sells without a pause. The page keeps in memory what has come since. */
export const LOG_IN_ANY_CASE = 2 * LOG_AT_MOST;

/** About so many characters of a rebuild the page and the device hold at a time. */
export const PART_AT_MOST = 200_000_000;
