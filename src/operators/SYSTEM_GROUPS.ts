/*
 * Describes the system groups and picks the first rights of each by running `holds` over
 * permission records. Manager and Responsable get whatever isn't listed against them, so a new
 * permission code reaches both unless it is added to a list below; Caissier goes by category.
 */
import { QL_DEFAULT_IDS } from '../data/QL_DEFAULT_IDS';
import type { Permission } from '../data/records';

type SystemGroup = {
  readonly id: string;
  readonly nom: string;
  readonly description: string;
  readonly couleur: string;
  /** Whether the group may do this unless a manager decides otherwise. */
  readonly holds: (permission: Permission) => boolean;
};

const NOBODY_AT_FIRST = ['PROGRAMMATION_CAISSE_EDITER'];
/**
 * Contains the list above, so of 13 permissions Responsable gets 13 - 3 = 10 and Manager 13 - 1 =
 * 12.
 */
const MANAGERS_ONLY = [...NOBODY_AT_FIRST, 'UTILISATEURS_GERER', 'CONFIGURATION_MODIFIER'];

/** The groups that every register starts with. */
export const SYSTEM_GROUPS: readonly SystemGroup[] = [
  {
    id: QL_DEFAULT_IDS.groupeManager,
    nom: 'Manager',
    description: 'Accès complet à toutes les fonctionnalités',
    couleur: '#FF6B6B',
    holds: ({ id }) => !NOBODY_AT_FIRST.includes(id),
  },
  {
    id: QL_DEFAULT_IDS.groupeResponsable,
    nom: 'Responsable',
    description: 'Gestion des ventes et des articles',
    couleur: '#4ECDC4',
    holds: ({ id }) => !MANAGERS_ONLY.includes(id),
  },
  {
    id: QL_DEFAULT_IDS.groupeCaissier,
    nom: 'Caissier',
    description: 'Accès limité aux ventes uniquement',
    couleur: '#45B7D1',
    holds: ({ categorie }) => categorie === 'VENTE',
  },
];
