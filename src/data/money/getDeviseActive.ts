import type { DeviseActive } from './DeviseActive';
import { readDeviseActive } from './readDeviseActive';

/** The currency of every amount; Swiss francs as long as none is set. */
export function getDeviseActive(): DeviseActive {
  let active: DeviseActive | null = null;
  try {
    active = readDeviseActive();
  } catch (error) {
    console.error('Lecture de la devise active impossible, repli CHF:', error);
  }
  return active ?? { code: 'CHF', symbole: 'CHF', pas: 0.05 };
}
