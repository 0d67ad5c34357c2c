/*
 * Writes how many different options of a group are chosen and how many may be, such as "1/2" for
 * two mayo; a maximum of 0 shows as ∞.
 */
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import type { OptionSelection } from './groupesForces';
import { nombreChoisi } from './optionSelection';

export function choiceCounter(selection: OptionSelection, groupe: SerializedGroupeOptions): string {
  return `${nombreChoisi(selection, groupe)}/${groupe.choixMax || '∞'}`;
}
