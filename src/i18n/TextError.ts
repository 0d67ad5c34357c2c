import { i18n } from './i18n';
import type { TextKey } from './TextKey';

/** A refusal whose message is written for the operator, in the register's language. */
export class TextError extends Error {
  override readonly name = 'TextError';

  constructor(key: TextKey) {
    super(i18n.t(key as 'common.error'));
  }
}
