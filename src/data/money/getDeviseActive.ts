import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { remembered } from '../remembered';
import { findDevise } from './devises';
import { pasPourDevise, roundToStep } from './roundToStep';

/** The currency of every amount in the register. */
export type DeviseActive = {
  readonly code: string;
  /** Written beside amounts. */
  readonly symbole: string;
  /** The smallest amount that can be paid. */
  readonly pas: number;
};

/** Null as long as the register has no default currency. */
export const readDeviseActive = remembered(['Configuration', 'Devise'], (): DeviseActive | null => {
  const code = ConfigurationManagerService.getConfiguration('devise_defaut');
  if (!code) return null;
  return { code, symbole: findDevise(code)?.symbole || code, pas: pasPourDevise(code) };
});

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

/** Forgets the active currency; it is read again when next asked for. */
export function invalidateDeviseCache(): void {
  readDeviseActive.forget();
}

export function getPasActif(): number {
  return getDeviseActive().pas;
}

/** Rounds to what can be paid in the active currency. */
export function arrondiDevise(montant: number): number {
  return roundToStep(montant, getPasActif());
}
