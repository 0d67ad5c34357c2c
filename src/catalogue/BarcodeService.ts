import { answerOr } from '../data/answerOr';
import type { SerializedArticle } from '../data/preload/SerializedArticle';
import { serializeRealmArticle } from '../data/preload/serializeRealmArticle';
import { RealmService } from '../data/RealmService';
import { holds } from '../data/store/conditions';

class BarcodeServiceClass {
  /** The first active article that carries exactly this code. It comes without option groups: a scan asks nothing. */
  findArticleByBarcode(code: string | null | undefined): SerializedArticle | null {
    if (!code || !RealmService.isReady()) return null;
    return answerOr(null, '[BarcodeService] Erreur recherche code-barres:', () =>
      serializeRealmArticle(
        RealmService.getReadable()
          .all('Article')
          .where({ codesBarre: holds(code), actif: true })
          .first(),
      ),
    );
  }
}

export const BarcodeService = new BarcodeServiceClass();
