/*
 * Describes a tile that is ready to draw, told apart by `kind`: a system tile carries an action id
 * and a translation key, a discount tile its own label and the discount to apply.
 */
import type { Remise } from '../../data/records';
import type { TextKey } from '../../i18n/TextKey';
import type { SystemActionId } from './SYSTEM_ACTIONS';

export type RemiseDuRail = Pick<Remise, 'id' | 'libelle' | 'type' | 'valeur'>;

/** One visible tile of the rail. */
export type RailShortcut =
  | {
      readonly key: string;
      readonly kind: 'system';
      readonly action: SystemActionId;
      readonly icon: string;
      readonly labelKey: TextKey;
      readonly disabled: boolean;
    }
  | {
      readonly key: string;
      readonly kind: 'remise';
      readonly remiseId: string;
      readonly icon: string;
      readonly label: string;
      readonly remise: RemiseDuRail;
    };
