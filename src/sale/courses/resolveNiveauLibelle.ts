/** What a course is called on screen and on paper. */
export function resolveNiveauLibelle(
  niveau: number,
  libelles: Readonly<Record<string, string | null>> | null | undefined,
): string {
  return libelles?.[niveau]?.trim() || (niveau === 0 ? 'En direct' : `À suivre ${niveau}`);
}
