/** Ready to be paid at, only connected, neither, or not known. */
export type TerminalChipState = 'pret' | 'connecte' | 'deconnecte' | 'inconnu';
