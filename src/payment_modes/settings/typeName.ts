import type { i18n } from '../../i18n/i18n';

/** The kinds of payment mode that a restaurant can make. */
export const TYPE_NAMES = {
  especes: 'cash',
  especes_devise: 'cashCurrency',
  carte: 'card',
  virement: 'transfer',
  autre: 'other',
} as const;

/** What a kind of payment mode is called; one that can't be made any more has no name. */
export function typeName(type: string, t: typeof i18n.t): string {
  if (type === 'pourboire_especes') return t('modals.paymentsList.tipCash');
  if (type === 'pourboire_tpe') return t('modals.paymentsList.tipTpe');
  return Object.hasOwn(TYPE_NAMES, type)
    ? t(`settings.payments.types.${TYPE_NAMES[type as keyof typeof TYPE_NAMES]}`)
    : type;
}
