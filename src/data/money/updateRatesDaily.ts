import { DeviseService } from './DeviseService';

const HOUR = 60 * 60 * 1000;

/**
 * Looks at once and then every hour whether the exchange rates are due, so that a register that is never
 * switched off has them updated too. Returns the function that ends it.
 */
export function updateRatesDaily(): () => void {
  const look = () => void DeviseService.autoSyncExchangeRates();
  look();
  const timer = setInterval(look, HOUR);
  return () => clearInterval(timer);
}
