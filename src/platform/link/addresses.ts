/** What the page and the device must agree on besides the calls. */
export const LINK_PATH = '/device';
export const DATABASE_PATH = '/device/database';
/** The key of an open text follows. */
export const TEXT_PATH = '/device/text/';
/** The status with which the device says that the database file refused a transaction, and holds nothing of it. */
export const REFUSED = 422;
export const PASS_HEADER = 'quillora-pass';
/** The code with which the device closes the link of a page whose register another page took over. */
export const TAKEN_OVER = 4001;
/** A message may hold a value or a print of any size that makes sense. */
export const LONGEST_MESSAGE = 400 * 1024 * 1024;
