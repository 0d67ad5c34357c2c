/** A room that is in use. Its size is counted in units of the plan. */
export type SalleVue = {
  readonly id: string;
  readonly nom: string;
  readonly largeur: number;
  readonly hauteur: number;
};
