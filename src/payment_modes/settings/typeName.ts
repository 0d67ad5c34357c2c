import { modeTypeOf } from '../../data/payment_modes/MODE_TYPES';
import type { i18n } from '../../i18n/i18n';

/** What a kind of payment mode is called; one that can't be made any more has no name. */
export function typeName(type: string, t: typeof i18n.t): string {
  const text = modeTypeOf(type)?.text;
  return text ? t(text, type) : type;
}
