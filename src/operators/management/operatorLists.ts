import { remembered } from '../../data/remembered';
import { STAND_IN } from '../../data/standIns';
import { isNot } from '../../data/store/conditions';
import { copyOperator } from '../copyOperator';
import { groupForm } from './groupForm';

/** What the pages of the operators and their groups list: copies, as the back office may delete the records. */
export const operatorLists = {
  operators: remembered(['Utilisateur', 'GroupeUtilisateur'], (realm) =>
    Array.from(
      realm
        .all('Utilisateur')
        .where({ groupeId: isNot(STAND_IN.Utilisateur.groupeId) })
        .sortBy('nom'),
      (utilisateur) => copyOperator(realm, utilisateur),
    ),
  ),

  groupes: remembered(['GroupeUtilisateur', 'Permission', 'Utilisateur'], (realm) => {
    // Read once for all groups, then counted group by group without regard to case: a groupeId of
    // "Caissier" counts for the group "caissier". Inactive operators count too.
    const utilisateurs = realm.all('Utilisateur').toArray();
    return Array.from(realm.all('GroupeUtilisateur').sortBy('nom'), (groupe) => ({
      ...groupForm(groupe),
      id: groupe.id,
      userCount: utilisateurs.filter(({ groupeId }) => groupeId?.toLowerCase() === groupe.id.toLowerCase())
        .length,
    }));
  }),

  permissions: remembered(['Permission'], (realm) =>
    Array.from(realm.all('Permission').sortBy('categorie'), ({ id, nom, description, categorie }) => ({
      id,
      nom,
      description,
      categorie,
    })),
  ),
};
