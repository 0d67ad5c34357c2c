const LABELS: Readonly<Record<string, string>> = {
  VENTE: 'Vente',
  GESTION: 'Gestion des articles',
  ADMINISTRATION: 'Administration',
  '': 'Autres',
};

/** The heading of a category of rights; one of its own making, such as "CLICK_COLLECT", is put into words. */
export function getPermissionCategoryLabel(categorie: string | null | undefined): string {
  const code = categorie ?? '';
  if (Object.hasOwn(LABELS, code)) return LABELS[code]!;
  return code
    .replaceAll('_', ' ')
    .toLowerCase()
    .replace(/\b[a-z]/g, (first) => first.toUpperCase());
}
