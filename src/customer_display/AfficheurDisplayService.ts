/**
 * Shows single events of a sale on the register's own customer display. Each answer tells whether something was
 * shown. The register can't drive a display yet, so nothing ever is.
 */
export const AfficheurDisplayService = {
  async displayArticle(
    _article: { readonly libelle?: string; readonly nom?: string; readonly prix?: number | null },
    _quantity = 1,
  ): Promise<boolean> {
    return false;
  },

  async displayTotal(_total: number, _count: number): Promise<boolean> {
    return false;
  },

  async displayWelcome(): Promise<boolean> {
    return false;
  },
};
