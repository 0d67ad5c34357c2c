/** Ready to be paid at, only connected, neither, or not known. */
export type TerminalState = 'pret' | 'connecte' | 'deconnecte' | 'inconnu';
