import { RealmService } from '../../src/data/RealmService';
import { type CommitOutcome, CommitUnknownError } from '../../src/data/store/CommitUnknownError';
import { enterRegister } from '../../src/platform/link/enterRegister';
import { platform, providePlatform } from '../../src/platform/platform';

const LINES = 20;

/** A sale of a ticket and its lines; its number says how often it was asked for. */
function storeSale(number: number): void {
  const realm = RealmService.getRealm();
  const now = new Date();
  realm.write(() => {
    const ticket = realm.create('Ticket', {
      id: `ticket ${number}`,
      numero: String(number),
      dateCreation: now,
      statut: 'payé',
      totalHT: 9,
      totalTVA: 1,
      totalTTC: 10,
    });
    ticket.lignes = Array.from({ length: LINES }, (_, ordre) =>
      realm.create('LigneTicket', {
        id: `line ${number} ${ordre}`,
        ticket,
        quantite: 1,
        quantiteEnAttente: 0,
        prixUnitaire: 0.5,
        prixTotal: 0.5,
        tauxTVA: 0.081,
        montantTVA: 0.04,
        ordre,
        typeLigne: 'article',
        niveauSuite: 0,
      }),
    );
  });
}

/** Stores sales until one fails, and answers how many were stored. */
async function storeSales(): Promise<number> {
  await RealmService.init();
  for (facilities.stored = 0; ; facilities.stored++) {
    try {
      storeSale(facilities.stored);
    } catch (error) {
      if (error instanceof CommitUnknownError) facilities.unknown = error.outcome;
      return facilities.stored;
    }
    // Lets the page hear and tell in between.
    if (facilities.stored % 10 === 0) await new Promise((resolve) => setTimeout(resolve));
  }
}

const entered = await enterRegister({ takeOver: true, onTakenOver() {} });
providePlatform(entered!);

export const facilities = {
  platform,
  RealmService,
  storeSale,
  storeSales,
  stored: 0,
  /** What became of the sale after those, if nobody could tell at once. */
  unknown: undefined as Promise<CommitOutcome> | undefined,
};
declare global {
  var register: typeof facilities;
}
globalThis.register = facilities;
