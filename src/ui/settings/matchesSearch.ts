/** Whether one of a record's texts contains what was typed into the search field; letter case and accents don't count. */
export function matchesSearch(search: string, ...texts: readonly (string | null)[]): boolean {
  const wanted = plain(search.trim());
  return texts.some((text) => text !== null && plain(text).includes(wanted)) || !wanted;
}

function plain(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
}
