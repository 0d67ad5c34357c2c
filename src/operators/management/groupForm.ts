import type { GroupeUtilisateur } from '../../data/records';
import { DEFAULT_GROUP_COLOR } from './GROUP_COLORS';

/** What a manager fills in about a group: a copy, as the back office may delete the record meanwhile. */
export type GroupForm = {
  /** None before the group is saved for the first time. */
  readonly id: string | null;
  readonly nom: string;
  readonly description: string;
  readonly couleur: string;
  /** The codes of what the group may do. */
  readonly permissionIds: readonly string[];
};

export function groupForm(groupe: GroupeUtilisateur | null): GroupForm {
  return {
    id: groupe?.id ?? null,
    nom: groupe?.nom ?? '',
    description: groupe?.description ?? '',
    couleur: groupe?.couleur || DEFAULT_GROUP_COLOR,
    permissionIds: groupe?.permissions.map(({ id }) => id) ?? [],
  };
}
