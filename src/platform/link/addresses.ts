/** What the page and the device must agree on besides the calls. */
export const LINK_PATH = '/device';
export const DATABASE_PATH = '/device/database';
/** Holds the file; its name, a place and a length follow, to read a piece of it. */
export const HELD_PATH = '/device/database/held/';
/** The copy that may take the database's place. */
export const COPY_PATH = '/device/database/copy/';
/** Comes with each piece: its place, its length and its checksum. */
export const PIECE_HEADER = 'quillora-piece';
/** The key of an open text follows. */
export const TEXT_PATH = '/device/text/';
/** The status with which the device says that the database file refused a transaction, and holds nothing of it. */
export const REFUSED = 422;
export const PASS_HEADER = 'quillora-pass';
export const COUNTERSIGN_HEADER = 'quillora-countersign';
/** The code with which the device closes the link of a page whose register another page took over. */
export const TAKEN_OVER = 4001;
/** The code for a page that hasn't come with the printed address. */
export const UNKNOWN_PAGE = 4003;
/** Under which name the register's page keeps its key. No other port of this address sees it there. */
export const LINK_KEY = 'linkKey';
/** The window that faces the guest, and where it hears what to show. */
export const GUEST_PATH = '/guest';
export const GUEST_LINK_PATH = '/guest/contents';
/** The pictures that guests see; their names follow. */
export const VISUALS_PATH = '/visuels/';
/** Where they lie among the register's documents. */
export const VISUALS_FOLDER = 'afficheur-visuels';
/** A message may hold a value or a print of any size that makes sense. */
export const LONGEST_MESSAGE = 400 * 1024 * 1024;
