/*
 * Merges the profile's start of the day into the register's own: a missing half keeps its present
 * value, while a half that is no number leaves the setting alone and both keys to the caller.
 */
import { AccountingDayService } from '../../data/dates/AccountingDayService';
import type { ProfileValues } from './ProfileValues';

const HOUR = 'accounting_day_hour';
const MINUTE = 'accounting_day_minute';

/** The profile has hour and minute apart, the register has them in one setting. Answers which keys are done with. */
export async function applyAccountingDay(values: ProfileValues): Promise<string[]> {
  const [givenHour, givenMinute] = [values[HOUR] ?? null, values[MINUTE] ?? null];
  if (givenHour === null && givenMinute === null) return [];
  const now = AccountingDayService.getSettings();
  const [hour, minute] = [numberOf(givenHour ?? now.hour), numberOf(givenMinute ?? now.minute)];
  if (!Number.isFinite(hour) || !Number.isFinite(minute)) return [];
  // An hour of 25.7 becomes 25 and then 23; -1 becomes 0.
  const bounded = (value: number, last: number) => Math.min(last, Math.max(0, Math.trunc(value)));
  const isSaved = await AccountingDayService.saveSettings({
    hour: bounded(hour, 23),
    minute: bounded(minute, 59),
  });
  if (!isSaved) throw new Error('The accounting day could not be stored');
  return [HOUR, MINUTE];
}

/**
 * `Number('')` is 0, so a blank text would mean midnight.
 */
const numberOf = (value: unknown) => (String(value).trim() ? Number(value) : Number.NaN);
