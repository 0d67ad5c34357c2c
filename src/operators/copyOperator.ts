/*
 * Copies an operator's record into a plain object and adds the id, name and colour of its group.
 * The PIN itself stays out: the copy tells only whether there is one.
 */
import type { Utilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import type { Operator } from './Operator';

export function copyOperator(realm: ObjectStore, utilisateur: Utilisateur): Operator {
  const { id, nom, prenom, actif, dateCreation, dateModification, derniereConnexion } = utilisateur;
  const { groupeId, nfcCardId, dallasBadgeId } = utilisateur;
  // Without a groupeId nothing is looked up, and groupe is null.
  const groupe = groupeId ? realm.find('GroupeUtilisateur', groupeId) : null;
  return {
    id,
    nom,
    prenom,
    actif,
    dateCreation,
    dateModification,
    derniereConnexion,
    groupeId,
    nfcCardId,
    dallasBadgeId,
    hasPin: Boolean(utilisateur.pin),
    groupe: groupe && { id: groupe.id, nom: groupe.nom, couleur: groupe.couleur },
  };
}
