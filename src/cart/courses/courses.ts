/** The courses that were called to the kitchen, by their number as text. */
export type CalledCourses = Readonly<Record<string, unknown>>;

/** The courses of these lines, the first one first. */
export function getNiveauxPresents(lignes: readonly { readonly niveauSuite?: number | null }[]): number[] {
  return [...new Set(lignes.map(({ niveauSuite }) => niveauSuite ?? 0))].sort((a, b) => a - b);
}

/** The first course that hasn't been called, whether or not there is a line for it. */
export function getNextUncalledLevel(appelees: CalledCourses | null | undefined): number {
  let niveau = 1;
  while (appelees?.[niveau]) niveau++;
  return niveau;
}

/** The next course that waits to be called; null when none does. */
export function getNextSuiteToCall(
  lignes: readonly { readonly niveauSuite?: number | null }[],
  appelees: CalledCourses | null | undefined,
): number | null {
  return getNiveauxPresents(lignes).find((niveau) => niveau > 0 && !appelees?.[niveau]) ?? null;
}

/** What a course is called on screen and on paper. */
export function resolveNiveauLibelle(
  niveau: number,
  libelles: Readonly<Record<string, unknown>> | null | undefined,
): string {
  return String(libelles?.[niveau] ?? '').trim() || (niveau === 0 ? 'En direct' : `À suivre ${niveau}`);
}

type Niveau = number | null | undefined;

/** The course of a new line: what the catalogue says counts before what the operator has chosen. */
export function resolveNiveauSuite(parDefaut: Niveau, explicite: Niveau, courant: Niveau): number {
  return parDefaut ?? explicite ?? courant ?? 0;
}
