/** One picture that guests see between two sales. */
export type CustomerDisplayVisual = {
  readonly id: string;
  readonly ordre: number;
  readonly sha256: string;
  readonly contentType: string;
  readonly octets: number;
  readonly url: string;
};

/** What guests see and how it looks, as the back office has chosen it. */
export type CustomerDisplayBoContent = {
  readonly configId: string;
  readonly rev: string;
  readonly messageBienvenue: string | null;
  readonly messageAttente: string | null;
  readonly theme: 'light' | 'dark';
  readonly couleurAccent: string | null;
  readonly dureeVisuelMs: number;
  readonly visuelsPendantVente: boolean;
  readonly visuels: readonly CustomerDisplayVisual[];
};
