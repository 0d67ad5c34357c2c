import { Emitter } from '../platform/Emitter';
import type { Told } from './Recall';

/** What a terminal tells later of a payment or refund whose answer was lost. */
export const openPaymentEvents = new Emitter<{ told: { readonly id: string; readonly told: Told } }>();
