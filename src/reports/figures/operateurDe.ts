import type { Vente } from './Vente';

/** Who sold it: the key of the operator's row, and the name that it shows. */
export function operateurDe({ utilisateur, caissier }: Pick<Vente, 'utilisateur' | 'caissier'>) {
  const { prenom, nom } = utilisateur ?? {};
  return {
    id: utilisateur?.id || caissier || 'unknown',
    nom: (prenom && nom ? `${prenom} ${nom}` : nom) || caissier || 'Inconnu',
  };
}
