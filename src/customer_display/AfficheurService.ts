import { answerOr } from '../data/answerOr';
import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import type { AfficheurClient } from '../data/records';
import { remembered } from '../data/remembered';
import type { ObjectStore } from '../data/store/ObjectStore';

type Fields = Pick<
  AfficheurClient,
  'nom' | 'modele' | 'port' | 'baudRate' | 'isActif' | 'messageBienvenue' | 'messageAttente'
>;

const active = remembered(['AfficheurClient'], (realm) =>
  realm.all('AfficheurClient').where({ isActif: true }).first(),
);

const DEFAULTS: Fields = {
  nom: 'Afficheur Client',
  modele: 'VFD',
  port: 'COM1',
  baudRate: 9600,
  isActif: false,
  messageBienvenue: 'Bienvenue !',
  messageAttente: 'En attente...',
};
const FIELDS = Object.keys(DEFAULTS) as (keyof Fields)[];

/** The given ones, without what a caller may carry beside them. */
function fieldsOf(data: Partial<Fields>, isWanted: (value: unknown) => boolean): Partial<Fields> {
  return Object.fromEntries(
    FIELDS.map((field) => [field, data[field]]).filter(([, value]) => isWanted(value)),
  );
}

function switchOffOthers(realm: ObjectStore, id?: string): void {
  for (const other of realm.all('AfficheurClient').where({ isActif: true }).toArray())
    if (other.id !== id) other.isActif = false;
}

/** The register's own customer display, as it is set up. At most one is active. */
export const AfficheurService = {
  /** Null when none is active. */
  getAfficheurClient(): AfficheurClient | null {
    if (!RealmService.isReady()) return null;
    return answerOr(null, "Erreur lors de la récupération de l'afficheur client:", () => active());
  },

  /** The active one, else the newest: a display that is switched off keeps its settings. */
  getAfficheurConfig(): AfficheurClient | null {
    if (!RealmService.isReady()) return null;
    return answerOr(
      null,
      'Erreur lors de la récupération de la configuration afficheur:',
      () =>
        active() ??
        RealmService.getReadable().all('AfficheurClient').sortBy('dateCreation', 'descending').first(),
    );
  },

  /** What is empty gets its default. */
  createAfficheur(data: Partial<Fields>): AfficheurClient {
    return logFailure("Erreur lors de la création de l'afficheur:", () => {
      const realm = RealmService.getRealm();
      const now = new Date();
      return realm.write(() => {
        if (data.isActif) switchOffOthers(realm);
        return realm.create('AfficheurClient', {
          id: RealmService.generateUUID(),
          ...DEFAULTS,
          ...fieldsOf(data, Boolean),
          dateCreation: now,
          dateModification: now,
        });
      });
    });
  },

  updateAfficheur(id: string, patch: Partial<Fields>): AfficheurClient {
    return logFailure("Erreur lors de la mise à jour de l'afficheur:", () => {
      const realm = RealmService.getRealm();
      const afficheur = realm.find('AfficheurClient', id);
      if (!afficheur) throw new Error('Afficheur non trouvé');
      return realm.write(() => {
        if (patch.isActif && !afficheur.isActif) switchOffOthers(realm, id);
        Object.assign(
          afficheur,
          fieldsOf(patch, (value) => value !== undefined),
          { dateModification: new Date() },
        );
        return afficheur;
      });
    });
  },
};
