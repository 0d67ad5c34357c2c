import { i18n } from './i18n';
import type { TextArguments, TextKey } from './TextKey';

/** A refusal whose message is written for the operator, in the register's language. */
export class TextError<K extends TextKey = TextKey> extends Error {
  override readonly name = 'TextError';

  constructor(key: K, ...values: TextArguments<K>) {
    super(i18n.t(key, ...values));
  }
}
