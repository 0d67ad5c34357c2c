/** How a table of the plan stands. Of several orders on it, the newest one tells. */
export type EtatTable = {
  readonly codeTable: string;
  /** By which its order is found: the plan's code may be spelled otherwise. A free table has the plan's code. */
  readonly table: string;
  readonly occupee: boolean;
  readonly ticketId: string | null;
  readonly montant: number;
  readonly depuisMinutes: number;
  /** From 0 to 3: the longer the guests are there, the higher. */
  readonly palier: number;
  readonly noteImprimee: boolean;
  /** The bill is on the table, and nothing has happened since. */
  readonly enAttente: boolean;
  readonly utilisateurId: string | null;
  readonly nbTicketsEnAttente: number;
};
