import { isSafeAddress } from '../../platform/isSafeAddress';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { answerOr } from '../answerOr';
import { getDeviseActive } from './getDeviseActive';
import type { ExchangeRatesCache } from './tauxDeChange';

const STORAGE_KEY = 'exchange_rates_cache';
const CACHE_DURATION = 24 * 60 * 60 * 1000;
const AUTO_SYNC_KEY = 'exchange_rate_auto_sync';
const TIMEOUT = 10_000;

const readStored = () => storedJson<ExchangeRatesCache | null>(STORAGE_KEY, null);

/** A date that can't be read makes the rates old, and so does one that is still to come: the clock was wrong then. */
function isFresh(rates: ExchangeRatesCache): boolean {
  const age = Date.now() - Date.parse(rates.lastUpdated);
  return age >= 0 && age < CACHE_DURATION;
}

async function requestRates(): Promise<ExchangeRatesCache> {
  const active = getDeviseActive().code;
  const answer = await platform.http.request({
    url: ExchangeRateService.getApiUrl(),
    headers: { Accept: 'application/json', 'Content-Type': 'application/json' },
    signal: AbortSignal.timeout(TIMEOUT),
  });
  if (!answer.ok) throw new Error(`Erreur HTTP: ${answer.status}`);
  const { rates, base } = answer.json<{ rates?: Record<string, unknown>; base?: unknown } | null>() ?? {};
  if (!rates) throw new Error('Format de réponse invalide');
  const units = Object.entries(rates)
    .filter(
      (entry): entry is [string, number] => /^[a-z]{3}$/i.test(entry[0]) && typeof entry[1] === 'number',
    )
    .map(([code, value]) => [code.toLowerCase(), value] as const);
  return {
    ...Object.fromEntries(units),
    lastUpdated: new Date().toISOString(),
    source: 'exchange-rate-service',
    base: typeof base === 'string' && base ? base : active,
  };
}

/** Exchange rates of the active currency, from a public service; kept for a day. */
export const ExchangeRateService = {
  STORAGE_KEY,
  CACHE_DURATION,

  getApiUrl(): string {
    const address = platform.settings.exchangeRateAddress;
    if (!address) throw new Error("L'adresse du service des taux de change n'est pas réglée.");
    // Whoever could change the rates on their way would pay with worthless notes.
    if (!isSafeAddress(address))
      throw new Error("L'adresse du service des taux de change doit commencer par « https: ».");
    return `${address.replace(/\/$/, '')}/v4/latest/${encodeURIComponent(getDeviseActive().code)}`;
  },

  /** Kept rates stand in when the service doesn't answer. */
  async fetchExchangeRates(): Promise<ExchangeRatesCache> {
    try {
      const rates = await requestRates();
      await ExchangeRateService.saveRatesToCache(rates);
      return rates;
    } catch (error) {
      console.error('Erreur lors de la récupération des taux:', error);
      const kept = await ExchangeRateService.getCachedRates();
      if (kept) return kept;
      throw error;
    }
  },

  saveRatesToCache(rates: ExchangeRatesCache): Promise<void> {
    return answerOr(undefined, 'Erreur lors de la sauvegarde du cache:', () =>
      platform.keyValue.set(STORAGE_KEY, JSON.stringify(rates)),
    );
  },

  /** Drops rates that are too old or belong to another currency. */
  getCachedRates(): Promise<ExchangeRatesCache | null> {
    return answerOr(null, 'Erreur lors de la récupération du cache:', async () => {
      const rates = await readStored();
      if (!rates) return null;
      if ((!rates.base || rates.base === getDeviseActive().code) && isFresh(rates)) return rates;
      await platform.keyValue.remove(STORAGE_KEY);
      return null;
    });
  },

  /** Kept rates when there are any; always new ones with `force`. */
  async getExchangeRates(force = false): Promise<ExchangeRatesCache> {
    return (
      (!force && (await ExchangeRateService.getCachedRates())) || ExchangeRateService.fetchExchangeRates()
    );
  },

  isAutoSyncEnabled(): Promise<boolean> {
    return answerOr(
      false,
      "Erreur lors de la vérification de l'auto-sync:",
      async () => (await platform.keyValue.get(AUTO_SYNC_KEY)) === 'true',
    );
  },

  setAutoSyncEnabled(actif: boolean): Promise<void> {
    return answerOr(undefined, "Erreur lors de la configuration de l'auto-sync:", () =>
      platform.keyValue.set(AUTO_SYNC_KEY, String(actif)),
    );
  },

  /** When the rates were last fetched, however long ago. */
  getLastUpdateDate(): Promise<Date | null> {
    return answerOr(null, 'Erreur lors de la récupération de la date:', async () => {
      const rates = await readStored();
      return rates?.lastUpdated ? new Date(rates.lastUpdated) : null;
    });
  },

  needsUpdate(): Promise<boolean> {
    return answerOr(true, 'Erreur lors de la vérification de mise à jour:', async () => {
      const rates = await readStored();
      return !rates || !isFresh(rates);
    });
  },

  /** Fetches new rates when they are kept up to date automatically and a day has passed. */
  autoSync(): Promise<ExchangeRatesCache | false> {
    return answerOr<ExchangeRatesCache | false>(
      false,
      'Erreur lors de la synchronisation automatique:',
      async () =>
        (await ExchangeRateService.isAutoSyncEnabled()) &&
        (await ExchangeRateService.needsUpdate()) &&
        ExchangeRateService.fetchExchangeRates(),
    );
  },
};
