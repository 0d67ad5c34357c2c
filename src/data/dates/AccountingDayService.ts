import { answerOr } from '../answerOr';
import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { storeSettings } from '../settings/storeSettings';
import { twoDigits } from './twoDigits';

type Start = { readonly hour: number; readonly minute: number };

const CONFIG_KEY = 'accounting_day_settings' as const;
const DEFAULT_HOUR = 5;
const DEFAULT_MINUTE = 0;

/** When the accounting day starts: what is sold before belongs to the day before. */
export const AccountingDayService = {
  CONFIG_KEY,
  DEFAULT_HOUR,
  DEFAULT_MINUTE,

  getSettings(): Start {
    const missing = { hour: DEFAULT_HOUR, minute: DEFAULT_MINUTE };
    return answerOr(missing, 'Erreur lors du chargement des paramètres de journée comptable:', () => {
      const stored = JSON.parse(ConfigurationManagerService.getConfiguration(CONFIG_KEY) || 'null');
      if (typeof stored?.hour !== 'number' || typeof stored.minute !== 'number') return missing;
      return { hour: stored.hour, minute: stored.minute };
    });
  },

  /** Doesn't check the values: `validateSettings` does. False when they couldn't be stored. */
  async saveSettings(start: Partial<Start>): Promise<boolean> {
    return answerOr(false, 'Erreur lors de la sauvegarde des paramètres de journée comptable:', () => {
      AccountingDayService.storeStart(start);
      return true;
    });
  },

  /** The same, but a failure reaches the caller. */
  storeStart({ hour = DEFAULT_HOUR, minute = DEFAULT_MINUTE }: Partial<Start>): void {
    const lastUpdated = new Date().toISOString();
    storeSettings({ [CONFIG_KEY]: JSON.stringify({ hour, minute, lastUpdated }) });
  },

  validateSettings(settings: unknown): settings is Start {
    const { hour, minute } = (settings ?? {}) as Partial<Record<keyof Start, unknown>>;
    if (typeof hour !== 'number' || typeof minute !== 'number') return false;
    return hour >= 0 && hour <= 23 && minute >= 0 && minute <= 59;
  },

  formatTime: (hour: number, minute: number) => `${twoDigits(hour)}:${twoDigits(minute)}`,

  /** The last minute of the day that starts at this time. */
  formatEndTime(hour: number, minute: number): string {
    return minute > 0
      ? AccountingDayService.formatTime(hour, minute - 1)
      : AccountingDayService.formatTime((hour + 23) % 24, 59);
  },
};
