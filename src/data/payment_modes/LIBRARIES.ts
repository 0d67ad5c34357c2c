/** The icon set that the icon of each type belongs to. */
export const LIBRARIES: Readonly<Record<string, string>> = {
  especes: 'ionicons',
  especes_devise: 'material',
  carte: 'ionicons',
  cheque: 'ionicons',
  virement: 'ionicons',
  autre: 'ionicons',
  pourboire_especes: 'ionicons',
  pourboire_tpe: 'ionicons',
};
