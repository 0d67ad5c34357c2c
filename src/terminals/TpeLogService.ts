import { answerOr } from '../data/answerOr';
import { RealmService } from '../data/RealmService';
import { below } from '../data/store/conditions';

/** What was said between the register and its payment terminals. */
export const TpeLogService = {
  /** Answers how many entries were deleted. */
  purgeOldLogs(days = 90): number {
    if (!RealmService.isReady()) return 0;
    return answerOr(0, 'TpeLogService: Erreur purge:', () => {
      const limit = new Date();
      limit.setDate(limit.getDate() - days);
      const realm = RealmService.getRealm();
      const old = realm
        .all('TpeLog')
        .where({ timestamp: below(limit) })
        .toArray();
      if (old.length > 0) realm.write(() => realm.delete(old));
      return old.length;
    });
  },
};
