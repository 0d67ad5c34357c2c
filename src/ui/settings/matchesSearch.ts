/** Whether one of a record's texts contains what was typed into the search field, in any letter case. */
export function matchesSearch(search: string, ...texts: readonly (string | null)[]): boolean {
  const wanted = search.toLowerCase();
  return !search.trim() || texts.some((text) => text?.toLowerCase().includes(wanted));
}
