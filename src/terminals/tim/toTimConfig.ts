/*
 * Completes a partial configuration, so that the SDK receives a value for each field.
 */
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import type { TimConfig } from '../../platform/WorldlineTim';
import { WIDEST_LINE } from '../../printing/lineWidthOf';

/** By which the terminals' maker knows the register's maker. */
const INTEGRATOR = '5b7d09e2-81c4-4f3a-9d6e-27a0c4b1e358';

/**
 * Fractions are cut off, and anything missing, not numeric, zero or negative gives 40. Wider
 * values stop at WIDEST_LINE.
 */
function widthOf(characters: number | undefined): number {
  const whole = Math.trunc(Number(characters));
  return Number.isFinite(whole) && whole > 0 ? Math.min(whole, WIDEST_LINE) : 40;
}

/** What the SDK is given, whatever the settings hold. */
export function toTimConfig(config: Partial<Omit<TimConfig, 'integratorId'>>): TimConfig {
  // Because of ||, a port of 0 or NaN becomes 7784 too. The posId keeps its first six digits:
  // "POS-12/3456789" becomes "123456".
  return {
    connectionMode: config.connectionMode || 'broadcast',
    terminalId: config.terminalId || '',
    integratorId: ConfigurationManagerService.getConfiguration('tim_integrator_id') || INTEGRATOR,
    ipAddress: config.ipAddress || '',
    port: config.port || 7784,
    posId: (config.posId ?? '').replace(/\D/g, '').slice(0, 6),
    printWidth: widthOf(config.printWidth),
    tipAllowed: config.tipAllowed ?? false,
    dccAllowed: config.dccAllowed ?? false,
    commitTimeout: config.commitTimeout || 20,
  };
}
