/** What a course is called on screen and on paper. */
export function resolveNiveauLibelle(
  niveau: number,
  libelles: Readonly<Record<string, unknown>> | null | undefined,
): string {
  return String(libelles?.[niveau] ?? '').trim() || (niveau === 0 ? 'En direct' : `À suivre ${niveau}`);
}
