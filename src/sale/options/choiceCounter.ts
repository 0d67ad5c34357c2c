import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import type { Selection } from './groupesForces';
import { nombreChoisi } from './optionSelection';

export function choiceCounter(selection: Selection, groupe: SerializedGroupeOptions): string {
  return `${nombreChoisi(selection, groupe)}/${groupe.choixMax || '∞'}`;
}
