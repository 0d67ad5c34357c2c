/** The register was paired to another business location: its data is wiped, its default settings are back. */
export const BL_CHANGED_WIPED_EVENT = 'quillora-bl-changed-wiped';
