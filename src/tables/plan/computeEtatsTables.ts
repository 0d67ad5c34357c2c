import type { ElementVue } from './ElementVue';
import type { EtatTable } from './EtatTable';
import { tablesDuPlan } from './tablesDuPlan';
import { type TicketOuvert, ticketsParCode } from './ticketsParCode';

const PALIERS_DUREE_MINUTES = [30, 60, 120];
/** A bill that has lain on the table so long waits for its guests. */
const SEUIL_ATTENTE_NOTE_MINUTES = 10;

type Donnees = {
  readonly elements: readonly ElementVue[];
  readonly tickets: readonly TicketOuvert[];
  readonly maintenant: Date;
};

/** The state of each table of the plan by its `normaliserCode`. Of two with the same code the last one counts. */
export function computeEtatsTables({
  elements,
  tickets,
  maintenant,
}: Donnees): ReadonlyMap<string, EtatTable> {
  const ouverts = ticketsParCode(tickets);
  return new Map(
    tablesDuPlan(elements).map(({ cle, codeTable }) => {
      const ouvert = ouverts.get(cle);
      return [cle, ouvert ? occupee(codeTable, ouvert, maintenant) : libre(codeTable)];
    }),
  );
}

const libre = (codeTable: string): EtatTable => ({
  codeTable,
  table: codeTable,
  occupee: false,
  ticketId: null,
  montant: 0,
  depuisMinutes: 0,
  palier: 0,
  noteImprimee: false,
  enAttente: false,
  utilisateurId: null,
  nbTicketsEnAttente: 0,
});

function occupee(
  codeTable: string,
  { ticket, nombre }: { readonly ticket: TicketOuvert; readonly nombre: number },
  maintenant: Date,
): EtatTable {
  const depuisMinutes = minutesEcoulees(ticket.dateCreation, maintenant);
  const noteImprimee = (ticket.compteurImpressionsNote ?? 0) > 0;
  return {
    codeTable,
    table: ticket.table!,
    occupee: true,
    ticketId: ticket.id,
    montant: ticket.totalTTC,
    depuisMinutes,
    palier: paliersDuree(depuisMinutes),
    noteImprimee,
    enAttente:
      noteImprimee && minutesEcoulees(ticket.dateModification, maintenant) >= SEUIL_ATTENTE_NOTE_MINUTES,
    utilisateurId: ticket.utilisateur?.id ?? null,
    nbTicketsEnAttente: nombre,
  };
}

const paliersDuree = (minutes: number) => PALIERS_DUREE_MINUTES.filter((marque) => minutes >= marque).length;

/** Clocks of several registers meet here: what is still to come was just now. */
function minutesEcoulees(date: Date | null, maintenant: Date): number {
  return date ? Math.max(0, Math.floor((maintenant.getTime() - date.getTime()) / 60_000)) : 0;
}
