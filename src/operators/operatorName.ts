import type { Operator } from './Operator';

/** An operator as lists name them: last name first. */
export function operatorName({ nom, prenom }: Pick<Operator, 'nom' | 'prenom'>): string {
  return prenom ? `${nom} ${prenom}` : nom;
}
