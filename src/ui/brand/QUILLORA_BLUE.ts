/**
 * One shared blue, so that its users can't drift apart.
 */
export const QUILLORA_BLUE = '#1968F1';
