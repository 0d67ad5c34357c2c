import { isOn } from '../../data/settings/isOn';
import { readSetting } from '../../data/settings/readSetting';
import { createValeurPartagee } from '../../ui/createValeurPartagee';

export type Vente = {
  /** Negative for a refund. */
  readonly montantTotal: number;
  readonly renduMonnaie: number;
  readonly pourboires: number;
  /** Milliseconds; null keeps its change in view until somebody has read it. */
  readonly autoCloseDelay: number | null;
};

/** The last sale, as long as its card is in view. */
export const successCard = createValeurPartagee<Vente | null>(null);

/** Says that a sale is stored. */
export function showSuccess(montantTotal: number, renduMonnaie = 0, pourboires = 0): void {
  const staysOpen = renduMonnaie > 0 && isOn('auto_finalize_keep_open_on_change');
  const autoCloseDelay = staysOpen ? null : Number.parseInt(readSetting('auto_finalize_delay'), 10) * 1000;
  successCard.set({ montantTotal, renduMonnaie, pourboires, autoCloseDelay });
}

/** At once, unless a card is in view. */
export function onceRead(then: () => void): void {
  if (!successCard.get()) {
    then();
    return;
  }
  const end = successCard.subscribe(() => {
    if (successCard.get()) return;
    end();
    then();
  });
}
