import { modeTypeOf } from '../../data/payment_modes/MODE_TYPES';
import type { PaymentEntry } from './PaymentEntry';

/** A terminal took it, perhaps one that the register doesn't know. */
export const estParCarte = ({ modePaiement }: PaymentEntry): boolean =>
  modeTypeOf(modePaiement?.type)?.money === 'card' || modePaiement?.tpeEnabled === true;
