import type { Utilisateur } from '../data/records';

/** What a screen needs of a group to show it. */
export type OperatorGroup = { readonly id: string; readonly nom: string; readonly couleur: string | null };

/** An operator as handed out to screens: a copy that stays valid, and that doesn't hold the PIN. */
export type Operator = Readonly<
  Omit<Utilisateur, 'isValid' | 'pin' | 'groupe' | 'tickets'> & {
    hasPin: boolean;
    /** The group with exactly the operator's `groupeId`; older names of a group find none. */
    groupe: OperatorGroup | null;
  }
>;
