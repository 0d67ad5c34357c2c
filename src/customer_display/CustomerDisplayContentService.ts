import type { CustomerDisplayBoContent, CustomerDisplayVisual } from './content/CustomerDisplayBoContent';

export type ContenuAssigne = {
  readonly contenu: CustomerDisplayBoContent;
  /** Those whose file is here. */
  readonly visuels: readonly (CustomerDisplayVisual & { readonly chemin: string })[];
};

/** Takes what customers see from the back office. The register can't do so yet: there is never anything. */
export const CustomerDisplayContentService = {
  getContenu(): ContenuAssigne | null {
    return null;
  },

  async appliquerConfiguration(_values: Readonly<Record<string, unknown>>): Promise<void> {},

  /** Hears whenever that changes; returns the function that ends it. */
  subscribe(_listener: () => void): () => void {
    return () => {};
  },
};

/** Whether the back office decides what the display looks like. */
export function reglagesAfficheurVerrouilles(assigne: ContenuAssigne | null): boolean {
  return Boolean(assigne?.contenu.configId.trim() && assigne.contenu.rev.trim());
}
