/** The icon of a mode of each type when none is chosen. */
export const ICONES: Readonly<Record<string, string>> = {
  especes: 'cash',
  especes_devise: 'currency-exchange',
  carte: 'card',
  cheque: 'receipt',
  virement: 'swap-horizontal',
  autre: 'ellipsis-horizontal',
  pourboire_especes: 'heart',
  pourboire_tpe: 'heart',
};
