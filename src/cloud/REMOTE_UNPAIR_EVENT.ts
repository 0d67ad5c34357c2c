/** The back office has deactivated this register, and the pairing is cleared. */
export const REMOTE_UNPAIR_EVENT = 'quillora-remote-unpair';
