/*
 * Holds what differs between a card and a badge, so that MarkerField can treat both with the same
 * code. The two entries have the same keys, and "as const" keeps idOf a literal that can index an
 * Operator. The card's read is bound to its service, because calling it through the table would
 * otherwise make the entry its "this".
 */
import { DallasBadgeService } from '../readers/DallasBadgeService';
import { NfcService } from '../readers/NfcService';
import { UserService } from '../UserService';

/** What an operator can carry to be recognised, and how it is bound to the operator. */
export const markerKinds = {
  card: {
    icon: 'card-outline',
    idOf: 'nfcCardId',
    read: NfcService.readTagOnce.bind(NfcService),
    bind: UserService.setNfcCard,
    label: 'users.fields.nfcCard',
    associate: 'users.actions.associateNfc',
    replace: 'users.actions.replaceNfc',
    approach: 'users.messages.nfcApproach',
    linked: 'users.messages.nfcLinked',
    /** The card reader waits as long as it takes. */
    timedOut: null,
    removeTitle: 'users.dialogs.removeNfc.title',
    removeMessage: 'users.dialogs.removeNfc.message',
  },
  badge: {
    icon: 'finger-print-outline',
    idOf: 'dallasBadgeId',
    // Takes the prompt only to be called like the card's read; MarkerField shows the same text
    // itself.
    read: (_prompt: string, signal: AbortSignal) => DallasBadgeService.readOnce(undefined, signal),
    bind: UserService.setDallasBadge,
    label: 'users.fields.dallasBadge',
    associate: 'users.actions.scanDallasBadge',
    replace: 'users.actions.replaceDallasBadge',
    approach: 'users.messages.dallasBadgeApproach',
    linked: 'users.messages.dallasBadgeLinked',
    timedOut: 'users.messages.dallasBadgeTimeout',
    removeTitle: 'users.dialogs.removeDallasBadge.title',
    removeMessage: 'users.dialogs.removeDallasBadge.message',
  },
} as const;
