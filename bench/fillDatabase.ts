/*
 * Fills an empty register file with articles, tickets, lines, options and payments, all in one
 * transaction. SQLite itself makes the rows: each insert selects from a run of numbers, and the
 * columns are SQL expressions over that number. Since _n is the same number, the linking tables
 * can work out their owners and elements instead of looking them up. The tables must exist already
 * and must not hold rows with these numbers.
 */
import type { Database } from 'better-sqlite3';

const FIRST_DAY = Date.UTC(2023, 0, 1);
const DAY = 86_400_000;
/** How long it sells each day. */
const OPEN = 30_000_000;
export const TICKETS_A_DAY = 300;
const ARTICLES = 2000;

/**
 * Some years of a busy register, written straight into its file: per ticket five lines, a payment and half an option.
 * What goes beyond its own tickets a day comes from other registers.
 */
export function fillDatabase(file: Database, tickets: number, ticketsADay = TICKETS_A_DAY): void {
  // A subquery that yields i from 1 up to count.
  const numbers = (count: number) =>
    `(WITH RECURSIVE "numbers"("i") AS (SELECT 1 UNION ALL SELECT "i" + 1 FROM "numbers" WHERE "i" < ${count})
      SELECT "i" FROM "numbers")`;
  // 900 tickets a day stand for three registers; anything up to 300 stays with one.
  const registers = Math.max(1, ticketsADay / TICKETS_A_DAY);
  // This is SQL text, not a value, so the database draws a new id for each row.
  const id = 'lower(hex(randomblob(16)))';
  // The division is one of whole numbers and gives the day. At 300 a day ticket 301 falls on day
  // 1, and its remainder of 1 puts it 100,000 ms after the start of that day.
  const date = `${FIRST_DAY} + "i" / ${ticketsADay} * ${DAY} + "i" % ${ticketsADay} * ${OPEN / ticketsADay}`;
  // Values go into the statement as they stand, which is why texts carry their own single quotes.
  const insert = (table: string, from: string, columns: Record<string, string | number>) =>
    file.exec(
      `INSERT INTO "${table}" (${Object.keys(columns).join(', ')}) SELECT ${Object.values(columns).join(', ')} FROM ${from}`,
    );

  file.exec('BEGIN');
  insert('TVA', numbers(4), { _n: 'i', id, libelle: "'TVA ' || i", taux: 0.081, dateDeb: FIRST_DAY });
  insert('Famille', numbers(40), { _n: 'i', id, libelle: "'Famille ' || i" });
  insert('Article', numbers(ARTICLES), {
    _n: 'i',
    id,
    libelle: "'Article ' || i",
    prix: 'i % 40 / 2.0',
    prixType: "'unique'",
    typeArticle: "'normal'",
    famille: 'i % 40 + 1',
    tva: 'i % 4 + 1',
    actif: 1,
    dateCreation: FIRST_DAY,
  });
  insert('Article_codesBarre', numbers(ARTICLES), { owner: 'i', position: 0, element: '76000000 + i' });
  insert('Ticket', numbers(tickets), {
    _n: 'i',
    id,
    numero: 'i',
    dateCreation: date,
    dateComptable: date,
    statut: "'finalise'",
    totalHT: 46,
    totalTVA: 4,
    totalTTC: 50,
    codecaisse: `i % ${registers} + 1`,
    termine: 1,
    exporte: 1,
    caissier: "'Claire Rochat'",
    quantitesImprimees: "'{}'",
  });
  insert('LigneTicket', numbers(tickets * 5), {
    _n: 'i',
    id,
    ticket: '(i + 4) / 5',
    article: `i * 7919 % ${ARTICLES} + 1`,
    quantite: 'i % 3 + 1',
    prixUnitaire: 5.5,
    prixTotal: 11,
    tauxTVA: 8.1,
    montantTVA: 0.82,
    ordre: 'i % 5',
    typeLigne: "'article'",
  });
  insert('Ticket_lignes', numbers(tickets * 5), {
    owner: '(i + 4) / 5',
    position: '(i + 4) % 5',
    element: 'i',
  });
  insert('SousArticle', numbers(tickets / 2), {
    _n: 'i',
    id,
    ligneTicket: 'i * 10',
    libelle: "'Sans glace'",
    quantite: 1,
    dateCreation: date,
  });
  insert('LigneTicket_sousArticles', numbers(tickets / 2), { owner: 'i * 10', position: 0, element: 'i' });
  insert('PaiementTicket', numbers(tickets), {
    _n: 'i',
    id,
    montant: 50,
    date,
    ticket: 'i',
    modePaiementId: "'cash'",
    typePaiement: "'normal'",
  });
  insert('Ticket_paiements', numbers(tickets), { owner: 'i', position: 0, element: 'i' });
  file.exec('COMMIT');
}
