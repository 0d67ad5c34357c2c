import { i18n } from '../../i18n/i18n';
import type { useZaziveDor } from '../../terminals/apps/useZaziveDor';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { newReference } from './newReference';
import { yavinEntries } from './yavinEntries';

/**
 * Takes a card in the maker's own payment app, which comes to the front by itself. Null when it wasn't charged,
 * "unknown" when the app didn't say.
 */
export async function payInYavinApp(
  payment: CardPayment,
  screen: CardProgress,
  app: ReturnType<typeof useZaziveDor>,
): Promise<CardTaken | 'unknown' | null> {
  const { t } = i18n;
  const { montant, tip } = payment;
  const reference = newReference();
  try {
    const type = montant < 0 ? 'REFUND' : 'PAYMENT';
    const result = await app.startPayment(Math.abs(montant), reference, tip, type);
    if (result.success && result.status === 'SUCCESS') {
      return { entries: yavinEntries(payment, result, reference) };
    }
    if (result.answerLost) return 'unknown';
    screen.showError(result.error || t('modals.encaissement.errors.zazivedorFailed'));
  } catch (error) {
    console.error('Paiement par ZaziveDor échoué:', error);
    screen.showError(t('modals.encaissement.errors.zazivedorError'));
  }
  return null;
}
