import { getNiveauxPresents, resolveNiveauLibelle } from '../../cart/courses/courses';
import { SuiteService } from '../../cart/courses/SuiteService';
import { formatDateTime } from '../../data/dates/dateTexts';
import { exactAmount } from '../../data/money/roundToStep';
import type { CentreProduction } from '../../data/records';
import { FloorPlanService } from '../../tables/FloorPlanService';
import { cleanText } from '../cleanText';
import { escPosCommands } from '../escPosCommands';
import { PrintFormatService } from '../PrintFormatService';
import { type Paper, type Printer, paperFor } from '../paperFor';
import type { ProductionItem, TicketDeProduction } from './ProductionItem';
import { splitIntoUnits } from './splitIntoUnits';

const { reset, alignLeft, alignCenter, bold, boldOff, fontSize1, fontSize3, fontSize4, doubleHeightBold } =
  escPosCommands;
const { asciiUpperCase, toEscPosBytes } = PrintFormatService;

const capitals = (text: string) => cleanText(text.toUpperCase());

function getVendorName({ utilisateur, caissier }: TicketDeProduction): string {
  const { nom, prenom } = utilisateur ?? {};
  if (!nom) return caissier ?? '';
  return prenom ? `${prenom} ${nom}` : nom;
}

function information(centre: CentreProduction, ticket: TicketDeProduction, { line, rule }: Paper): string {
  const now = new Date();
  const lines = [
    centre.imprimerDateHeure && formatDateTime(now),
    centre.imprimerNomVendeur && getVendorName(ticket),
    ticket.numero && `#${ticket.numero}`,
  ].filter(Boolean);
  return lines.length > 0 ? lines.map((text) => line(text || '')).join('') + rule() : '';
}

function tableBlock({ table }: TicketDeProduction, { rule }: Paper): string {
  if (!table) return '';
  const salle = FloorPlanService.getSalleNomPourTable(table);
  return [
    `${alignCenter}${fontSize4}${cleanText(`TABLE ${table}`)}${fontSize1}\n`,
    salle && `${cleanText(salle)}\n`,
    alignLeft + rule(),
  ]
    .filter(Boolean)
    .join('');
}

function noteBlock({ commentaire }: TicketDeProduction, { rule }: Paper): string {
  const note = commentaire && capitals(commentaire);
  return note ? `${alignLeft}${doubleHeightBold}* ${note}${fontSize1}${boldOff}\n${rule()}` : '';
}

function courseHeading(niveau: number, { rule }: Paper): string {
  const libelles = SuiteService.getLibellesMap();
  const named = niveau > 0 && String(libelles[niveau] ?? '').trim();
  const text = `* ${resolveNiveauLibelle(niveau, libelles)}${named ? ' (A SUIVRE)' : ''} *`;
  return `${alignLeft}${rule()}${alignCenter}${doubleHeightBold}${capitals(text)}\n${fontSize1}${boldOff}${alignLeft}`;
}

function optionLines({ article, quantity }: ProductionItem): string {
  return (article.sousArticles ?? [])
    .map(({ libelle, quantite }) => ({
      label: cleanText(libelle),
      number: exactAmount((quantite || 1) * (quantity || 1)),
    }))
    .filter(({ label }) => label)
    .map(
      ({ label, number }) =>
        `${alignLeft}  ${reset}${alignLeft}${fontSize3}- ${number}x ${label}${fontSize1}\n`,
    )
    .join('');
}

function dish(item: ProductionItem, centre: CentreProduction, { rule }: Paper): string {
  const name = asciiUpperCase(cleanText(item.article.nom, { preserveCjk: true }));
  const note = item.commentaire && capitals(item.commentaire);
  return [
    `${alignLeft}${doubleHeightBold}${toEscPosBytes(`${item.quantity}x ${name}`)}${fontSize1}${boldOff}\n`,
    note && `${reset}${alignLeft}${bold}* ${note}${boldOff}\n`,
    centre.imprimerQuantitesSousArticles && optionLines(item),
    centre.imprimerSeparateurPlats && rule('*'),
  ]
    .filter(Boolean)
    .join('');
}

/** One slip for a centre. A banner calls a course that was announced before. */
export function generateProductionTicket(
  centre: CentreProduction,
  items: readonly ProductionItem[],
  ticket: TicketDeProduction,
  imprimante: Printer,
  banner = '',
): string {
  const paper = paperFor(imprimante);
  const { rule } = paper;
  const dishes = centre.neParCumulerArticles ? items.flatMap(splitIntoUnits) : items;
  const niveaux = getNiveauxPresents(dishes);
  // Without a table nobody can call a course: everything is made at once.
  const withHeadings = !banner && Boolean(ticket.table) && niveaux.some((niveau) => niveau > 0);
  return [
    reset,
    '\n'.repeat(Math.max(0, centre.espacementEntete)),
    banner &&
      `${alignCenter}${doubleHeightBold}${cleanText(`!!! ${banner} !!!`)}\n${fontSize1}${boldOff}${alignLeft}${rule('=')}`,
    centre.imprimerNomCentre &&
      `${alignCenter}${doubleHeightBold}${capitals(centre.libelle)}${fontSize1}${boldOff}${alignLeft}\n${rule('=')}`,
    information(centre, ticket, paper),
    tableBlock(ticket, paper),
    noteBlock(ticket, paper),
    ...niveaux.flatMap((niveau) => [
      withHeadings && courseHeading(niveau, paper),
      ...dishes
        .filter(({ niveauSuite }) => (niveauSuite ?? 0) === niveau)
        .map((item) => dish(item, centre, paper)),
    ]),
    '\n\n\n',
    paper.cut,
  ]
    .filter(Boolean)
    .join('');
}
