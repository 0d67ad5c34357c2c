import { TextError } from '../../i18n/TextError';

/** Only a paired register can do this. */
export class NotPairedError extends TextError<'services.sorvakCloud.notPaired'> {
  constructor() {
    super('services.sorvakCloud.notPaired');
  }
}
