import { cloudEvents } from '../cloud/client/cloudEvents';
import { answerOr } from '../data/answerOr';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { loadRealmConfig } from '../data/loadRealmConfig';
import { RealmService } from '../data/RealmService';
import type { Imprimante } from '../data/records';

/** The register's own printer, for receipts, bills and reports, and for the drawer on it. Nothing here throws. */
export const ImprimanteService = {
  getImprimanteCaisse(): Imprimante | null {
    return answerOr(null, '[Imprimante] getImprimanteCaisse:', () => {
      const realm = RealmService.getReadable();
      const chosen = realm.find('Imprimante', loadRealmConfig('imprimante_ticket_id') ?? '');
      if (chosen?.actif) return chosen;
      const all = realm.all('Imprimante');
      return all.where({ isImprimanteCaisse: true }).first() ?? all.first();
    });
  },

  /** An unknown id leaves the register without a marked printer. False when the write failed; all stays then. */
  setImprimanteCaisse(id: string): boolean {
    return answerOr(false, "Erreur lors de la définition de l'imprimante de caisse:", () => {
      ImprimanteService.storeImprimanteCaisse(id);
      return true;
    });
  },

  /** The same, but a failure reaches the caller. */
  storeImprimanteCaisse(id: string): void {
    const realm = RealmService.getRealm();
    realm.write(() => {
      for (const printer of realm.all('Imprimante').toArray()) printer.isImprimanteCaisse = printer.id === id;
    });
  },

  getAllImprimantes(): Imprimante[] {
    return answerOr([], 'Erreur lors de la récupération des imprimantes:', () =>
      RealmService.getReadable().all('Imprimante').toArray(),
    );
  },
};

// What the back office has chosen becomes the register's own choice: else nobody could change it any more.
cloudEvents.on('unpaired', () => {
  if (!loadRealmConfig('imprimante_ticket_id')) return;
  const printer = ImprimanteService.getImprimanteCaisse();
  if (printer) ImprimanteService.setImprimanteCaisse(printer.id);
  ConfigurationManagerService.updateConfiguration('imprimante_ticket_id', '');
});
