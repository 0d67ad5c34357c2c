/** The register was programmed anew or emptied: what was open on it belongs to data that is gone. */
export const REGISTER_EMPTIED_EVENT = 'quillora-register-emptied';
