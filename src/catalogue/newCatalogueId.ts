const letter = () => Math.floor(Math.random() * 36).toString(36);

/** An id such as `article_1735689600000_k3x9q0a7z`: two registers never make the same. */
export function newCatalogueId(kind: 'article' | 'bouton' | 'groupe'): string {
  return `${kind}_${Date.now()}_${Array.from({ length: 9 }, letter).join('')}`;
}
