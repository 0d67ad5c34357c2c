/** One tab of the sale screen. */
export type EcranCaisse = {
  readonly id: string;
  readonly nom: string;
  readonly couleur: string;
  readonly ordre: number;
};
