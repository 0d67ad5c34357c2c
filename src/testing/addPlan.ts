import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';

/** Draws rooms of 30 by 20 units with these tables, 2 by 2 units each, side by side; the room's name is its id. */
export function addPlan(salles: Readonly<Record<string, readonly string[]>>): void {
  const realm = RealmService.getRealm();
  const dateCreation = new Date();
  realm.write(() => {
    let ordre = realm.all('Salle').count();
    for (const [nom, codes] of Object.entries(salles)) {
      const salle = { id: nom, nom, ordre: ordre++, actif: true, largeur: 30, hauteur: 20 };
      realm.create('Salle', { ...salle, dateCreation });
      for (const [place, codeTable] of codes.entries())
        realm.create('ElementPlan', {
          id: generateUUID(),
          salleId: nom,
          type: 'table',
          codeTable,
          forme: 'carre',
          x: 2 + 8 * place,
          y: 2,
          largeur: 2,
          hauteur: 2,
          ordre: ordre + place,
          dateCreation,
        });
    }
  });
}
