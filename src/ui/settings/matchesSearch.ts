import { readingOrder } from '../../data/store/readingOrder';

/** Whether one of a record's texts contains what was typed into the search field; letter case and accents don't count. */
export function matchesSearch(search: string, ...texts: readonly (string | null)[]): boolean {
  const wanted = readingOrder(search.trim());
  return texts.some((text) => text !== null && readingOrder(text).includes(wanted)) || !wanted;
}
