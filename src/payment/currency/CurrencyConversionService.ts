import type { ModeChoisi } from '../../cart/paiements/PaymentEntry';
import { answerOr } from '../../data/answerOr';
import { DeviseService } from '../../data/money/DeviseService';
import { formatMontant } from '../../data/money/formatMontant';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import { arrondiCentime } from '../../data/money/roundToStep';
import type { Devise } from '../../data/records';
import type { ConversionInfo } from './ConversionInfo';

type Amount = number | null | undefined;

const FOREIGN_CASH = 'especes_devise';

function tauxDe(code: string): number | null {
  const taux = DeviseService.getDeviseByCode(code)?.tauxChange;
  if (!taux) console.error(`Devise ${code} non trouvée`);
  return taux || null;
}

/** Cash in a foreign currency: what it is worth, and what goes back. Nothing here throws. */
export const CurrencyConversionService = {
  /** To the cent, whatever coins the foreign currency has. Without a rate the amount comes back as it is. */
  convertDepuisBase(amount: Amount, code: string): number {
    if (!amount || amount <= 0) return 0;
    return answerOr(amount, 'Erreur lors de la conversion vers la devise étrangère:', () => {
      const taux = tauxDe(code);
      return taux ? arrondiCentime(amount / taux) : amount;
    });
  },

  /** To what can be paid in the active currency. */
  convertVersBase(amount: Amount, code: string): number {
    if (!amount || amount <= 0) return 0;
    return answerOr(amount, 'Erreur lors de la conversion vers la devise de base:', () => {
      const taux = tauxDe(code);
      return taux ? arrondiDevise(amount * taux) : amount;
    });
  },

  /** Negative as long as too little was given, as in the active currency. */
  calculateChangeEnDeviseEtrangere(totalBase: number, montantDevise: number, code: string): number {
    return answerOr(0, 'Erreur lors du calcul du rendu en devise étrangère:', () =>
      arrondiCentime(montantDevise - CurrencyConversionService.convertDepuisBase(totalBase, code)),
    );
  },

  calculateChangeVersBase(totalBase: number, montantDevise: number, code: string): number {
    return answerOr(0, 'Erreur lors du calcul du rendu en devise de base:', () =>
      arrondiDevise(CurrencyConversionService.convertVersBase(montantDevise, code) - totalBase),
    );
  },

  formatAmount(amount: Amount, code: string): string {
    return `${(amount ?? 0).toFixed(2)} ${DeviseService.getDeviseByCode(code)?.symbole || code}`;
  },

  /** Null for an unknown currency. */
  getConversionInfo(totalBase: number, code: string): ConversionInfo | null {
    return answerOr(null, 'Erreur lors de la récupération des infos de conversion:', () => {
      const devise = DeviseService.getDeviseByCode(code);
      if (!devise) return null;
      const totalEnDeviseEtrangere = CurrencyConversionService.convertDepuisBase(totalBase, code);
      return {
        devise,
        totalBase: arrondiDevise(totalBase),
        totalEnDeviseEtrangere,
        tauxChange: devise.tauxChange,
        formattedTotalBase: formatMontant(totalBase),
        formattedTotalEtranger: CurrencyConversionService.formatAmount(totalEnDeviseEtrangere, code),
      };
    });
  },

  isForeignCurrencyPayment(mode: Pick<ModeChoisi, 'type'> | null | undefined): boolean {
    return mode?.type === FOREIGN_CASH;
  },

  /** The currency that a foreign-cash mode takes; null when it isn't known. */
  getModePaiementCurrency(mode: Pick<ModeChoisi, 'type' | 'devise'>): Devise | null {
    if (!mode.devise || !CurrencyConversionService.isForeignCurrencyPayment(mode)) return null;
    return DeviseService.getDeviseByCode(mode.devise);
  },
};
