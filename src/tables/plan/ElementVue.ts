/** What stands in a room, in units of the plan from the room's upper left corner. */
export type ElementVue = {
  readonly id: string;
  readonly salleId: string;
  /** "table" or "decor"; the back office may know more. */
  readonly type: string;
  readonly codeTable: string | null;
  readonly libelle: string | null;
  /** "rond" or a rectangle. */
  readonly forme: string;
  readonly icone: string | null;
  readonly x: number;
  readonly y: number;
  readonly largeur: number;
  readonly hauteur: number;
  /** In degrees. */
  readonly rotation: number;
  readonly couleur: string | null;
};
