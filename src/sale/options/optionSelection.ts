import { exactAmount } from '../../data/money/roundToStep';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import type { OptionSelection } from './groupesForces';
import { prixOptionEffectif } from './prixOptionEffectif';

type Groupes = readonly SerializedGroupeOptions[];

/** How many different options of the group are chosen, however many of each. */
export function nombreChoisi(
  selection: OptionSelection,
  { id }: Pick<SerializedGroupeOptions, 'id'>,
): number {
  return selection.get(id)?.size ?? 0;
}

export function estGroupeValide(selection: OptionSelection, groupe: SerializedGroupeOptions): boolean {
  const count = nombreChoisi(selection, groupe);
  return count >= groupe.choixMin && (groupe.choixMax <= 0 || count <= groupe.choixMax);
}

export function estUniteValide(selection: OptionSelection, groupes: Groupes): boolean {
  return groupes.every((groupe) => estGroupeValide(selection, groupe));
}

/** A group that is full offers only more of what is chosen; a single choice can always be another one. */
export function estOptionOfferte(
  selection: OptionSelection,
  groupe: SerializedGroupeOptions,
  optionId: string,
): boolean {
  const { id, choixMax } = groupe;
  return (
    choixMax <= 1 || nombreChoisi(selection, groupe) < choixMax || selection.get(id)?.has(optionId) === true
  );
}

/** With none left the option is no longer chosen. */
export function changerQuantiteOption(
  selection: OptionSelection,
  groupeId: string,
  optionId: string,
  quantite: number,
): OptionSelection {
  const options = new Map(selection.get(groupeId));
  if (quantite > 0) options.set(optionId, quantite);
  else options.delete(optionId);
  return new Map(selection).set(groupeId, options);
}

/** What a tap on an option does: one more of it, or the other choice where only one can be made. */
export function toucherOption(
  selection: OptionSelection,
  { id, choixMax }: SerializedGroupeOptions,
  optionId: string,
): OptionSelection {
  const quantite = selection.get(id)?.get(optionId) ?? 0;
  if (choixMax !== 1) return changerQuantiteOption(selection, id, optionId, quantite + 1);
  return new Map(selection).set(id, new Map(quantite > 0 ? [] : [[optionId, 1]]));
}

/** What one unit costs with its options; the cart rounds it. */
export function prixUnite(
  prix: number | null | undefined,
  groupes: Groupes,
  selection: OptionSelection,
): number {
  let total = prix ?? 0;
  for (const groupe of groupes) {
    for (const option of groupe.sousArticles ?? []) {
      total += prixOptionEffectif(groupe, option) * (selection.get(groupe.id)?.get(option.id) ?? 0);
    }
  }
  return exactAmount(total);
}
