import { AccountingDateService } from '../../data/dates/AccountingDateService';
import type { Reading } from '../Reading';
import { readVentes } from './readVentes';
import type { Vente } from './Vente';

export const isClosed = ({ annule }: Vente) => !annule;
export const isCancelled = ({ annule }: Vente) => annule;

type Kind = typeof isClosed;

/** The sales made between two instants, both included. */
export async function readPeriod(
  start: Date,
  end: Date,
  kind: Kind = isClosed,
  reading?: Reading,
): Promise<readonly Vente[]> {
  return (await readVentes({ start, end }, reading)).filter(kind);
}

/** The sales of the business day that contains this instant. */
export async function readDay(instant: Date, kind: Kind = isClosed): Promise<readonly Vente[]> {
  const dateComptable = AccountingDateService.getAccountingDate(instant);
  return (await readVentes({ dateComptable })).filter(kind);
}

/** Where no sale carries the day's date, those count that were made during the day. */
export async function readDayOrPeriod(instant: Date, kind: Kind = isClosed): Promise<readonly Vente[]> {
  const ofDay = await readDay(instant, kind);
  if (ofDay.length > 0) return ofDay;
  const { getAccountingPeriodStart, getAccountingPeriodEnd } = AccountingDateService;
  return readPeriod(getAccountingPeriodStart(instant), getAccountingPeriodEnd(instant), kind);
}
