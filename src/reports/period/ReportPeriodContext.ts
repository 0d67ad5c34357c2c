/*
 * Carries the shared period state, or null where no provider stands above.
 */
import { createContext } from 'react';
import type { ReportPeriodState } from './useOwnPeriodState';

export const ReportPeriodContext = createContext<ReportPeriodState | null>(null);
