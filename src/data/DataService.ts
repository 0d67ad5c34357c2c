import { deviceEvents } from '../platform/deviceEvents';
import { answerOr } from './answerOr';
import { twoDigits } from './dates/twoDigits';
import { logFailure } from './logFailure';
import { REGISTER_EMPTIED_EVENT } from './REGISTER_EMPTIED_EVENT';
import { RealmService } from './RealmService';
import { schemas } from './schema/schemas';
import { writeSurely } from './writeSurely';

const RESET_CODE = /^([01]\d|2[0-3])[0-5]\d(0[1-9]|[12]\d|3[01])$/;

/** The register's data as a whole. */
export const DataService = {
  /** Settings count too, and every start writes the missing ones. */
  hasExistingData(): boolean {
    if (!RealmService.isReady()) return false;
    return answerOr(false, 'Erreur lors de la vérification des données existantes:', () => {
      const realm = RealmService.getReadable();
      return (['Article', 'Famille', 'Configuration'] as const).some((type) => realm.all(type).exists());
    });
  },

  /** Deletes every record, or none. Whoever holds one must let go of it. */
  async resetAllData(): Promise<true> {
    return logFailure('Erreur lors de la réinitialisation des données:', async () => {
      const names = schemas.map(({ name }) => name);
      await writeSurely(() => RealmService.getRealm().deleteAll(...names), 'rebuild');
      deviceEvents.emit(REGISTER_EMPTIED_EVENT);
      return true as const;
    });
  },

  /** Hour, minute and day: typed again before a step that can't be undone, it shows that one was meant. */
  generateResetCode(): string {
    const now = new Date();
    return [now.getHours(), now.getMinutes(), now.getDate()].map(twoDigits).join('');
  },

  /** Tests the form only: the minute may have passed since. */
  validateResetCode: (code: string): boolean => RESET_CODE.test(code),
};
