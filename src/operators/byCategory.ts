/** The permissions of each category, in the order given. */
export function byCategory<P extends { readonly categorie: string }>(
  permissions: readonly P[],
): Record<string, P[]> {
  const categories = new Map<string, P[]>();
  for (const permission of permissions) {
    const { categorie } = permission;
    categories.set(categorie, [...(categories.get(categorie) ?? []), permission]);
  }
  return Object.fromEntries(categories);
}
