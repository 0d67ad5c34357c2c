/** The kinds of payment mode. Those that begin with "pourboire" are the system's own, for tips. */
export const TYPES = {
  ESPECES: 'especes',
  ESPECES_DEVISE: 'especes_devise',
  CARTE: 'carte',
  CHEQUE: 'cheque',
  VIREMENT: 'virement',
  AUTRE: 'autre',
  POURBOIRE_ESPECES: 'pourboire_especes',
  POURBOIRE_TPE: 'pourboire_tpe',
} as const;
