/*
 * Builds the text of one production slip, printer commands included, for one station and one
 * printer. The parts are made from top to bottom: banner, station name, date and seller, table,
 * order note, then the dishes course by course, and the cut at the end. Each helper gives an empty
 * string when it has nothing to say, and these are dropped before everything is joined. Printer
 * modes last until they are changed, so each block that enlarges, centres or emboldens its text
 * has to undo that for the next one.
 */
import { getNiveauxPresents, resolveNiveauLibelle } from '../../cart/courses/courses';
import { SuiteService } from '../../cart/courses/SuiteService';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatQuantite } from '../../data/formatQuantite';
import { FloorPlanService } from '../../tables/FloorPlanService';
import type { Station } from '../../tickets/copies/preparation';
import { cleanText } from '../cleanText';
import { escPosCommands } from '../escPosCommands';
import { PrintFormatService } from '../PrintFormatService';
import { type Paper, type Printer, paperFor } from '../paperFor';
import type { ProductionItem, TicketDeProduction } from './ProductionItem';
import { splitIntoUnits } from './splitIntoUnits';

const { reset, alignLeft, alignCenter, bold, boldOff, fontSize1, fontSize3, fontSize4, doubleHeightBold } =
  escPosCommands;
/**
 * Called without their object from here on, so neither may rely on `this`.
 */
const { asciiUpperCase, toEscPosBytes } = PrintFormatService;

/**
 * Cleaning comes last, so that it also covers the letters that `toUpperCase` yields.
 */
const capitals = (text: string) => cleanText(text.toUpperCase());

/**
 * Without a last name the first name is ignored too, and `caissier` stands in.
 */
function getVendorName({ utilisateur, caissier }: TicketDeProduction): string {
  const { nom, prenom } = utilisateur ?? {};
  if (!nom) return caissier ?? '';
  return prenom ? `${prenom} ${nom}` : nom;
}

function information(station: Station, ticket: TicketDeProduction, { line, rule }: Paper): string {
  // The time at which the slip is built, not that of the order: a slip that is made anew shows a
  // later one.
  const now = new Date();
  const lines = [
    station.imprimerDateHeure && formatDateTime(now),
    station.imprimerNomVendeur && getVendorName(ticket),
    ticket.numero && `#${ticket.numero}`,
  ].filter(Boolean);
  // The closing rule belongs to the lines: with none of them there is no stray rule either.
  return lines.length > 0 ? lines.map((text) => line(text || '')).join('') + rule() : '';
}

function tableBlock({ table }: TicketDeProduction, { rule }: Paper): string {
  if (!table) return '';
  const salle = FloorPlanService.getSalleNomPourTable(table);
  // The centring set with the table's name holds for the room's name as well, until `alignLeft`
  // ends it before the rule.
  return [
    `${alignCenter}${fontSize4}${cleanText(`TABLE ${table}`)}${fontSize1}\n`,
    salle && `${cleanText(salle)}\n`,
    alignLeft + rule(),
  ]
    .filter(Boolean)
    .join('');
}

/** A note that holds no longer is named once more: nobody knows which one else. */
function noteBlock(
  { commentaire }: TicketDeProduction,
  before: SlipHead['noteBefore'],
  { rule }: Paper,
): string {
  // The current note wins; the former one appears only when the order has none now. If "sans sel"
  // was removed, the station reads that it is no longer valid, while a note that was replaced
  // shows just the new text.
  const note = capitals(commentaire || (before ? `Plus valable : ${before}` : ''));
  return note ? `${alignLeft}${doubleHeightBold}* ${note}${fontSize1}${boldOff}\n${rule()}` : '';
}

function courseHeading(niveau: number, { rule }: Paper): string {
  const libelles = SuiteService.getLibellesMap();
  // Only a course above 0 whose label isn't blank is marked "(A SUIVRE)"; the others get the bare
  // text of `resolveNiveauLibelle`.
  const named = niveau > 0 && String(libelles[niveau] ?? '').trim();
  const text = `* ${resolveNiveauLibelle(niveau, libelles)}${named ? ' (A SUIVRE)' : ''} *`;
  return `${alignLeft}${rule()}${alignCenter}${doubleHeightBold}${capitals(text)}\n${fontSize1}${boldOff}${alignLeft}`;
}

function optionLines({ article, quantity }: ProductionItem): string {
  // The number is for the whole line: 2 dishes with 3 of an option each print "6x". A missing or
  // zero quantity counts as 1 on either side. Labels are filtered after cleaning, which may leave
  // nothing of them.
  return (article.sousArticles ?? [])
    .map(({ libelle, quantite }) => ({
      label: cleanText(libelle),
      number: formatQuantite((quantite || 1) * (quantity || 1)),
    }))
    .filter(({ label }) => label)
    .map(
      ({ label, number }) =>
        `${alignLeft}  ${reset}${alignLeft}${fontSize3}- ${number}x ${label}${fontSize1}\n`,
    )
    .join('');
}

function dish(item: ProductionItem, station: Station, { rule }: Paper): string {
  // The name keeps its CJK characters and goes through `toEscPosBytes` together with its quantity;
  // notes and headings are cleaned without that option.
  const name = asciiUpperCase(cleanText(item.article.nom, { preserveCjk: true }));
  const note = item.commentaire && capitals(item.commentaire);
  return [
    `${alignLeft}${doubleHeightBold}${toEscPosBytes(`${formatQuantite(item.quantity)}x ${name}`)}${fontSize1}${boldOff}\n`,
    note && `${reset}${alignLeft}${bold}* ${note}${boldOff}\n`,
    station.imprimerQuantitesSousArticles && optionLines(item),
    station.imprimerSeparateurPlats && rule('*'),
  ]
    .filter(Boolean)
    .join('');
}

/** What stands above the dishes of a slip. */
export type SlipHead = {
  /** It tells of dishes that were announced before. */
  readonly banner?: string;
  /** The order has courses, which somebody can call. */
  readonly hasCourses?: boolean;
  /** The order's note has changed: this is what the station knew of it. */
  readonly noteBefore?: string | null;
};

/** One slip for a station. */
export function generateProductionTicket(
  station: Station,
  items: readonly ProductionItem[],
  ticket: TicketDeProduction,
  imprimante: Printer,
  { banner = '', hasCourses = false, noteBefore = null }: SlipHead = {},
): string {
  const paper = paperFor(imprimante);
  const { rule } = paper;
  // Splitting precedes the search for courses, so that the headings and the lines below them come
  // from the same list.
  const dishes = station.neParCumulerArticles ? items.flatMap(splitIntoUnits) : items;
  // A dish is printed only under a course in this list, one without a course under 0. Without a
  // banner, dishes that are all in course 0 get no heading; with courses 0 and 2, both get one.
  const courses = getNiveauxPresents(dishes);
  // Whoever is told of a change hears in which course the dish is now, whatever else stands on the slip.
  const withHeadings = hasCourses && (banner !== '' || courses.some((niveau) => niveau > 0));
  // `reset` comes first so that no mode left by an earlier print carries over. The blank lines
  // before the cut push the last dish past the blade.
  return [
    reset,
    '\n'.repeat(Math.max(0, station.espacementEntete)),
    banner &&
      `${alignCenter}${doubleHeightBold}${cleanText(`!!! ${banner} !!!`)}\n${fontSize1}${boldOff}${alignLeft}${rule('=')}`,
    station.imprimerNomCentre &&
      `${alignCenter}${doubleHeightBold}${capitals(station.libelle)}${fontSize1}${boldOff}${alignLeft}\n${rule('=')}`,
    information(station, ticket, paper),
    tableBlock(ticket, paper),
    noteBlock(ticket, noteBefore, paper),
    ...courses.flatMap((niveau) => [
      withHeadings && courseHeading(niveau, paper),
      ...dishes
        .filter(({ niveauSuite }) => (niveauSuite ?? 0) === niveau)
        .map((item) => dish(item, station, paper)),
    ]),
    '\n\n\n',
    paper.cut,
  ]
    .filter(Boolean)
    .join('');
}
