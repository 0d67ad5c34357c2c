/**
 * The group of an operator of whom only sales are known here: she stands for the one whom the back office hasn't sent
 * yet, is switched off, and is never sent there.
 */
export const OPERATEUR_INCONNU = 'inconnu';
