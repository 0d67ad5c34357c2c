/*
 * Turns stored sales into the figures of the dashboard and of the closing journal. A report reads
 * its sales through one of the selection functions and hands them to a function that computes one
 * figure. That work runs inside `resultOrEmpty`, or `answerOr` where the answer is synchronous,
 * together with a zero or empty value of the same shape to fall back on. `getClosingFigures`
 * stands apart: it reads once, splits the sales itself and lets errors reach its caller. Nothing
 * is kept between calls, so the methods can be called in any order.
 */
import { answerOr } from '../data/answerOr';
import { AccountingDateService } from '../data/dates/AccountingDateService';
import { daysLater, startOfDay } from '../data/dates/days';
import { formatMontant } from '../data/money/formatMontant';
import { arrondiCentime } from '../data/money/roundToStep';
import { resultOrEmpty } from './failures';
import { type CalendarStats, calendarStats } from './figures/calendarStats';
import { type CancelledTicketsStats, cancelledOf } from './figures/cancelledOf';
import { type FamilyRow, familiesOf } from './figures/familiesOf';
import { type PaymentModeRow, paymentModesOf } from './figures/paymentModesOf';
import { readVentes } from './figures/readVentes';
import { isCancelled, isClosed, readDay, readDayOrPeriod, readPeriod } from './figures/selections';
import { type PeriodStats, statsOf } from './figures/statsOf';
import { type CashierRow, ticketsByCashier } from './figures/ticketsByCashier';
import { type TipsVentilation, tipsOf } from './figures/tipsOf';
import { type TopArticle, topArticlesOf } from './figures/topArticlesOf';
import { noTva, roundedTvaOf, type TvaVentilation, tvaOf } from './figures/tvaOf';
import { type UserPaymentRow, userPaymentsOf } from './figures/userPaymentsOf';
import type { Vente } from './figures/Vente';
import { computeVariation, formatVariation, variationDuJour } from './figures/variations';
import type { Reading } from './Reading';

/**
 * What `noDayStats` can fill in without knowing a date. A full `PeriodStats` also fits this type,
 * so the objects inside `ComparativeStats` may carry the omitted fields at run time.
 */
type DayStats = Omit<PeriodStats, 'totalBrut' | 'totalRemises' | 'date'>;

/**
 * After a failure both days and all three variations are zero, so a zero variation alone does not
 * show that two days were equal.
 */
export type ComparativeStats = {
  readonly today: DayStats;
  readonly yesterday: DayStats;
  /** In percent. */
  readonly variations: { readonly ca: number; readonly tickets: number; readonly panier: number };
};

/** The figures of a closing journal. */
export type ClosingFigures = {
  /**
   * Covers closed sales only and carries the start of the period as its date.
   */
  readonly stats: PeriodStats;
  /**
   * At most ten, chosen by revenue and not by quantity.
   */
  readonly topArticles: readonly TopArticle[];
  /**
   * Comes from `roundedTvaOf`, as the VAT of a single day does, whereas the VAT of a period comes
   * from `tvaOf`.
   */
  readonly tvaVentilation: TvaVentilation;
  /**
   * Rounded and ranked by `paymentModesOfPeriod`, so the order follows `montantCHF`.
   */
  readonly paymentModes: readonly PaymentModeRow[];
  readonly userVentilation: readonly UserPaymentRow[];
  readonly familyVentilation: readonly FamilyRow[];
  readonly tipsVentilation: TipsVentilation;
  /**
   * Counted from the cancelled sales of the same reading, which the other fields leave out.
   */
  readonly cancelledStats: CancelledTicketsStats;
};

/**
 * A function and not a constant, so that each failed report gets an object of its own and no
 * caller can change the zeros of another.
 */
const noDayStats = (): DayStats => ({
  totalCA: 0,
  totalTickets: 0,
  totalArticles: 0,
  panierMoyen: 0,
  prixMoyenParArticle: 0,
});
/**
 * Takes the date first and gives back the function that `resultOrEmpty` expects, so that an empty
 * answer still says which date it was asked for.
 */
const noStats = (date: Date) => (): PeriodStats => ({
  ...noDayStats(),
  totalBrut: 0,
  totalRemises: 0,
  date,
});
/**
 * The calendar reports call this at once, because `answerOr` is given the value itself where
 * `resultOrEmpty` is given a function.
 */
const noCalendarStats = (): CalendarStats => ({ ...noDayStats(), jours: [] });
const noTips = (): TipsVentilation => ({ especes: 0, tpe: 0, total: 0, nombre: 0 });
const noCancelled = (): CancelledTicketsStats => ({ ticketsAnnules: 0, montantAnnule: 0 });
/**
 * An array of `never` can be assigned to an array of any row type, so this one function serves all
 * the list reports that run through `resultOrEmpty`.
 */
const noRows = (): never[] => [];
/**
 * For a period: only the total is there, without a row for a rate. Code that looks up a rate must
 * expect it to be absent.
 */
const noTvas = (): TvaVentilation => ({ total: noTva() });
/**
 * For a day: the four rates are present with zeros, so a table drawn from an empty answer still
 * has its rows.
 */
const noRates = (): TvaVentilation => ({
  '0%': noTva(),
  '2.5%': noTva(),
  '8%': noTva(),
  '13%': noTva(),
  total: noTva(),
});

/**
 * The figures are dated with the accounting date of the instant, not with the instant itself. Both
 * `getTodayStats` and the comparison with the day before go through here.
 */
async function statsOfDay(instant: Date): Promise<PeriodStats> {
  return statsOf(await readDayOrPeriod(instant), AccountingDateService.getAccountingDate(instant));
}

/**
 * Rounds before it sorts, so the order agrees with the amounts shown. Rows that round to the same
 * amount keep the order in which `paymentModesOf` gave them, since the sort is stable. `map` makes
 * a new array, so sorting in place does not touch the rows received.
 */
async function paymentModesOfPeriod(ventes: readonly Vente[]): Promise<PaymentModeRow[]> {
  const rows = await paymentModesOf(ventes);
  return rows
    .map((row) => ({ ...row, montantCHF: arrondiCentime(row.montantCHF) }))
    .sort((a, b) => b.montantCHF - a.montantCHF);
}

/**
 * A step that gets sales already read and selected, and does no reading itself. `ofPeriod` and
 * `ofDay` rely on this to pair one such step with either way of reading.
 */
type Count<R> = (ventes: readonly Vente[]) => Promise<R>;

/** One figure of a period. */
const ofPeriod =
  <R extends object>(named: string, empty: () => R, count: Count<R>) =>
  (start: Date, end: Date): Promise<R> =>
    resultOrEmpty(`Erreur lors du calcul ${named}:`, empty, async () => count(await readPeriod(start, end)));

/** One figure of a business day. */
const ofDay =
  <R extends object>(named: string, empty: () => R, count: Count<R>) =>
  (date: Date = new Date()): Promise<R> =>
    resultOrEmpty(`Erreur lors du calcul ${named}:`, empty, async () => count(await readDay(date)));

/**
 * The figures of a business day, or of a period from one instant to another. No report throws; an empty answer after
 * a failure has the failure noted with it, and `requireResult` tells it from a day without sales.
 */
export const DashboardService = {
  // The start serves as the date of the figures, in the empty answer too.
  getPeriodStats: (start: Date, end: Date): Promise<PeriodStats> =>
    resultOrEmpty('Erreur lors du calcul des statistiques de la période:', noStats(start), async () =>
      statsOf(await readPeriod(start, end), start),
    ),

  // The default is evaluated at each call, so leaving out the date means the present moment even
  // in a program that runs for days.
  getTodayStats: (date: Date = new Date()): Promise<PeriodStats> =>
    resultOrEmpty('Erreur lors du calcul des statistiques du jour:', noStats(date), () => statsOfDay(date)),

  /** From Sunday to Saturday. */
  getWeekStats: (date: Date = new Date()): CalendarStats =>
    answerOr(noCalendarStats(), 'Erreur lors du calcul des statistiques de la semaine:', () =>
      calendarStats(daysLater(startOfDay(date), -date.getDay()), 7),
    ),

  // Synchronous like the week, so the caller gets the figures themselves and not a promise.
  getMonthStats: (date: Date = new Date()): CalendarStats =>
    answerOr(noCalendarStats(), 'Erreur lors du calcul des statistiques du mois:', () => {
      const [year, month] = [date.getFullYear(), date.getMonth()];
      // Day 0 of the following month is the last day of this one: for February 2025, `new
      // Date(2025, 2, 0)` is 28 February, so 28 days are counted. In December the month index 12
      // rolls over into the next year and day 0 leads back to the 31st.
      return calendarStats(new Date(year, month, 1), new Date(year, month + 1, 0).getDate());
    }),

  /** The running business day beside the one before. */
  getComparativeStats: (): Promise<ComparativeStats> =>
    resultOrEmpty(
      'Erreur lors du calcul des statistiques comparatives:',
      () => ({
        today: noDayStats(),
        yesterday: noDayStats(),
        variations: { ca: 0, tickets: 0, panier: 0 },
      }),
      async () => {
        // Taken once, so that both days are derived from the same instant even if midnight passes
        // during the reading.
        const now = new Date();
        // A copy, because `setDate` changes its object and `now` is still needed for today.
        const dayBefore = new Date(now);
        // Keeps the local clock time and crosses month ends by itself: on 1 March the day becomes
        // 0, which is the last day of February.
        dayBefore.setDate(now.getDate() - 1);
        const today = await statsOfDay(now);
        const yesterday = await statsOfDay(dayBefore);
        // Today comes first in each pair and the day before is what it is compared with.
        const variations = {
          ca: variationDuJour(today.totalCA, yesterday.totalCA),
          tickets: variationDuJour(today.totalTickets, yesterday.totalTickets),
          panier: variationDuJour(today.panierMoyen, yesterday.panierMoyen),
        };
        return { today, yesterday, variations };
      },
    ),

  /** Highest revenue first. */
  getTopArticlesForPeriod: (limit = 5, start: Date, end: Date): Promise<TopArticle[]> =>
    resultOrEmpty('Erreur lors du calcul des top articles pour la période:', noRows, async () =>
      topArticlesOf(await readPeriod(start, end), 'chiffreAffaires', limit),
    ),

  /** Most units first. */
  getTopArticles: (limit = 5, date: Date = new Date()): Promise<TopArticle[]> =>
    resultOrEmpty('Erreur lors du calcul des top articles:', noRows, async () =>
      topArticlesOf(await readDay(date), 'quantite', limit),
    ),

  calculateStatsFromTickets: statsOf,

  // Hands on the amount alone, and uses no `this`, so it can be taken out of the object or passed
  // as a callback.
  formatAmount: (amount: number | null | undefined): string => formatMontant(amount),
  computeVariation,
  formatVariation,

  getTvaVentilationForPeriod: ofPeriod('de la ventilation TVA pour la période', noTvas, tvaOf),
  getTvaVentilation: ofDay('de la ventilation TVA', noRates, roundedTvaOf),

  /** Ranked by what they are worth in the register's currency. */
  getPaymentModesVentilationForPeriod: ofPeriod(
    'de la ventilation par modes de paiement pour la période',
    noRows,
    paymentModesOfPeriod,
  ),
  /** Ranked by the amounts as they were paid, whatever the currency. */
  getPaymentModesVentilation: ofDay('de la ventilation par modes de paiement', noRows, async (ventes) =>
    (await paymentModesOf(ventes)).sort((a, b) => b.montant - a.montant),
  ),

  getUserPaymentVentilationForPeriod: ofPeriod(
    'de la ventilation détaillée par utilisateur pour la période',
    noRows,
    userPaymentsOf,
  ),
  getUserPaymentVentilation: ofDay('de la ventilation détaillée par utilisateur', noRows, userPaymentsOf),

  // Selects by accounting date, whereas the variant for a period selects by two instants. Both get
  // their rows straight from `ticketsByCashier`, without reading the sales here first.
  getUserVentilation: (date: Date = new Date()): CashierRow[] =>
    answerOr([], 'Erreur lors du calcul de la ventilation par utilisateur:', () =>
      ticketsByCashier({ dateComptable: AccountingDateService.getAccountingDate(date) }),
    ),
  getUserVentilationForPeriod: (start: Date, end: Date): CashierRow[] =>
    answerOr([], 'Erreur lors du calcul de la ventilation par utilisateur pour la période:', () =>
      ticketsByCashier({ start, end }),
    ),

  getFamilyVentilationForPeriod: ofPeriod(
    'de la ventilation par famille pour la période',
    noRows,
    familiesOf,
  ),
  getFamilyVentilation: ofDay('de la ventilation par famille', noRows, familiesOf),

  getTipsVentilationForPeriod: ofPeriod('des pourboires pour la période', noTips, tipsOf),
  getTipsVentilation: ofDay('des pourboires', noTips, tipsOf),

  // Written out because `ofPeriod` has no place for a selection, and this figure needs
  // `isCancelled` in place of the default one.
  getCancelledTicketsStatsForPeriod: (start: Date, end: Date): Promise<CancelledTicketsStats> =>
    resultOrEmpty('Erreur lors du calcul des tickets annulés sur la période:', noCancelled, async () =>
      cancelledOf(await readPeriod(start, end, isCancelled)),
    ),
  getCancelledTicketsStats: (date: Date = new Date()): Promise<CancelledTicketsStats> =>
    resultOrEmpty('Erreur lors du calcul des tickets annulés du jour:', noCancelled, async () =>
      cancelledOf(await readDayOrPeriod(date, isCancelled)),
    ),

  /** All figures of a closing journal from one reading, so that they describe the same moment. Throws. */
  async getClosingFigures(start: Date, end: Date, reading?: Reading): Promise<ClosingFigures> {
    // Read without a selection, since closed and cancelled sales are both needed. The optional
    // `reading` passes on the signal to stop and the listener for progress.
    const all = await readVentes({ start, end }, reading);
    // A sale that is neither closed nor cancelled enters none of the figures.
    const ventes = all.filter(isClosed);
    // The steps are awaited one after the other, and the first that fails rejects the whole call,
    // so a caller never gets a journal with some figures missing.
    return {
      stats: await statsOf(ventes, start),
      topArticles: await topArticlesOf(ventes, 'chiffreAffaires', 10),
      tvaVentilation: await roundedTvaOf(ventes),
      paymentModes: await paymentModesOfPeriod(ventes),
      userVentilation: await userPaymentsOf(ventes),
      familyVentilation: await familiesOf(ventes),
      tipsVentilation: await tipsOf(ventes),
      cancelledStats: await cancelledOf(all.filter(isCancelled)),
    };
  },
};
