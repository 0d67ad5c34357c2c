import { RealmService } from '../../data/RealmService';

let wasEmpty = false;

/** Whether the register had a catalogue of its own when it was paired: without one there is nothing to ask. */
export const DeviceCatalogueMarker = {
  noteDeviceCatalogueAtPairing(): boolean {
    wasEmpty = DeviceCatalogueMarker.isDeviceCatalogueEmpty();
    return wasEmpty;
  },

  /** Answers once. */
  consumeDeviceCatalogueEmptyAtPairing(): boolean {
    const answer = wasEmpty;
    wasEmpty = false;
    return answer;
  },

  isDeviceCatalogueEmpty(): boolean {
    try {
      const realm = RealmService.getReadable();
      return !realm.all('Article').exists() && !realm.all('Famille').exists();
    } catch {
      return false;
    }
  },
};
