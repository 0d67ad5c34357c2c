import type { GroupeChoice } from '../../catalogue/groupesOptions';
import { readAmount } from '../../data/money/readAmount';

/** What the editor of an option group holds while it is open. */
export type GroupeForm = {
  readonly libelle: string;
  readonly choixMin: number;
  /** 0 where there is no maximum. */
  readonly choixMax: number;
  readonly forcerPrix: boolean;
  /** As typed. */
  readonly prixForce: string;
  readonly actif: boolean;
  readonly selectionRequise: boolean;
  readonly aucunMaximum: boolean;
};

export type GroupeFormProps = {
  readonly form: GroupeForm;
  readonly change: (changes: Partial<GroupeForm>) => void;
};

const BLANK: GroupeForm = {
  libelle: '',
  choixMin: 0,
  choixMax: 0,
  forcerPrix: false,
  prixForce: '',
  actif: true,
  selectionRequise: false,
  aucunMaximum: false,
};

export function openGroupeForm(groupe: GroupeChoice | null): GroupeForm {
  if (!groupe) return BLANK;
  const { libelle, choixMin, choixMax, forcerPrix, prixForce, actif } = groupe;
  return {
    libelle,
    choixMin,
    choixMax,
    forcerPrix,
    actif,
    prixForce: prixForce === null ? '' : String(prixForce),
    selectionRequise: choixMin > 0,
    aucunMaximum: choixMax === 0,
  };
}

/** The group as it is stored. */
export function toGroupe({ selectionRequise, aucunMaximum, ...form }: GroupeForm) {
  return {
    ...form,
    choixMin: selectionRequise ? Math.max(1, form.choixMin) : 0,
    choixMax: aucunMaximum ? 0 : form.choixMax,
    prixForce: form.forcerPrix ? readAmount(form.prixForce) : null,
  };
}

/** What has to be corrected before the group can be stored; null when nothing has. */
export function validateGroupeForm(form: GroupeForm) {
  const { choixMin, choixMax, prixForce } = toGroupe(form);
  if (!form.libelle.trim()) return 'ticket.components.groupeOptionsModal.errors.libelleRequired';
  if (choixMax < 0) return 'ticket.components.groupeOptionsModal.errors.choixMaxNegative';
  if (choixMax > 0 && choixMin > choixMax) {
    return 'ticket.components.groupeOptionsModal.errors.choixMinSupMax';
  }
  // Also what is no number.
  return prixForce === null || prixForce >= 0
    ? null
    : 'ticket.components.groupeOptionsModal.errors.prixForcePositif';
}
