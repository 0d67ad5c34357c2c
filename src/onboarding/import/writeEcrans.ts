import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { NewRecord } from '../../data/store/Stored';
import { TYPE_BOUTON } from '../../data/TYPE_BOUTON';
import type { ConfigurationFile } from './ConfigurationFile';

const COULEUR = '#2D4469';
const ON_SCREEN = '0';

type Ecran = {
  readonly id: string;
  /** By label: a label stands for one folder on the whole screen, wherever it is named. */
  readonly folders: Map<string, string>;
};

/**
 * Adds the screens, folders and buttons that the articles of the file are to stand on; `articles` are the stored
 * ones, in the file's order. The answer lists all buttons, folders included. Runs inside the caller's write
 * transaction.
 */
export function writeEcrans(
  realm: ObjectStore,
  file: ConfigurationFile,
  articles: readonly Article[],
): NewRecord<'BoutonEcran'>[] {
  const dateCreation = new Date();
  const ecrans = new Map<string, Ecran>();
  const boutons: NewRecord<'BoutonEcran'>[] = [];

  function openEcran(nomEcran: string): Ecran {
    const known = ecrans.get(nomEcran);
    if (known) return known;
    const ecran = { id: RealmService.generateUUID(), folders: new Map<string, string>() };
    ecrans.set(nomEcran, ecran);
    realm.create('Ecran', {
      id: ecran.id,
      nomEcran,
      ecranVisible: true,
      idMenuKiosk: '1',
      ordre: ecrans.size,
      couleur: COULEUR,
      dateCreation,
    });
    return ecran;
  }

  function addBouton(
    bouton: Pick<NewRecord<'BoutonEcran'>, 'idEcranMenuKiosk' | 'libelleBouton' | 'ordre' | 'typeBouton'> &
      Partial<NewRecord<'BoutonEcran'>>,
  ): string {
    const whole = {
      id: RealmService.generateUUID(),
      visibiliteBouton: true,
      couleur: COULEUR,
      dateCreation,
      ...bouton,
    };
    realm.create('BoutonEcran', whole);
    boutons.push(whole);
    return whole.id;
  }

  for (const [position, { ecran: path, libelle, actif }] of (file.articles ?? []).entries()) {
    if (!path) continue;
    const [nomEcran, ...labels] = path.split('##') as [string, ...string[]];
    const { id: idEcranMenuKiosk, folders } = openEcran(nomEcran);
    let idParent = ON_SCREEN;
    for (const [depth, label] of labels.entries()) {
      const known = folders.get(label);
      idParent =
        known ??
        addBouton({
          idEcranMenuKiosk,
          libelleBouton: label,
          ordre: depth + 1,
          idParent,
          typeBouton: TYPE_BOUTON.DOSSIER,
        });
      folders.set(label, idParent);
    }
    addBouton({
      idEcranMenuKiosk,
      idArticle: articles[position]!.id,
      libelleBouton: libelle,
      ordre: position + 1,
      visibiliteBouton: actif !== false,
      idParent,
      typeBouton: TYPE_BOUTON.ARTICLE,
    });
  }
  return boutons;
}
