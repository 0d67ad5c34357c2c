type Niveau = number | null | undefined;

/** The course of a new line: what the catalogue says counts before what the operator has chosen. */
export function resolveNiveauSuite(parDefaut: Niveau, explicite: Niveau, courant: Niveau): number {
  return parDefaut ?? explicite ?? courant ?? 0;
}
