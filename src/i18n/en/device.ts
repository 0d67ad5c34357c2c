/*
 * English texts for a register that is open in another window, cannot start, or cannot store data.
 * The reasons say what happened and what the user can do next, and the remaining texts cover the
 * choice of window and trouble with stored data. The keys come from the type of the French object.
 */
import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

/**
 * The wording about data matters here: diskFull and laterVersion say it is intact, while damaged
 * and partlyDamaged tell the user to delete nothing, since an attempt to tidy up could destroy
 * what can be recovered. The placeholder “programme” keeps its French spelling.
 */
export const device: Translation<typeof fr> = {
  'device.openElsewhere': 'The register is open in another window',
  'device.takenOver': 'The register now runs in another window',
  'device.oneWindow':
    'Only one window at a time can use it. If you continue here, the other one stops: first finish any payment that is under way there.',
  'device.continueHere': 'Continue here',
  'device.startFailed': 'The register could not start',
  'device.reasons.unknownBrowser':
    "The register doesn't know this browser. Open the address that it showed when it started.",
  'device.reasons.diskFull':
    'The disk of this machine is full. Your data is intact: make some room, then try again.',
  'device.reasons.laterVersion':
    'The data was stored by a later version of Quillora. It is intact: install that version.',
  'device.reasons.damaged':
    'The data of the register is damaged. Delete nothing and call support: it can often be recovered.',
  'device.reasons.noFile': 'This file no longer exists.',
  'device.reasons.noProgram':
    "The program {{programme}} can't be started. Check that its whole path is right, and that it is executable.",
  'device.reasons.noNetwork': 'No answer. Check the network connection, then try again.',
  'device.reasons.away':
    "The register's program no longer answers on this machine. Check that it is running, then try again.",
  'device.reasons.unexpected': 'Try again. If it happens again, pass this on to support: {{detail}}',
  'device.cannotStore':
    "The register can't store anything at the moment. It reconnects by itself: then check whether your change was kept.",
  'device.partlyDamaged':
    'Some of the data is damaged: old sales may be unreadable. Delete nothing and call support.',
  'device.tryAgain': 'Try again',
};
