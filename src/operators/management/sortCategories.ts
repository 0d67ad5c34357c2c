const FIRST = ['VENTE', 'GESTION', 'ADMINISTRATION'];

/** The usual categories of rights first, the others by the alphabet. */
export function sortCategories(categories: readonly string[]): string[] {
  const place = (categorie: string) => (FIRST.includes(categorie) ? FIRST.indexOf(categorie) : FIRST.length);
  return [...categories].sort((one, other) => place(one) - place(other) || one.localeCompare(other));
}
