import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

export const device: Translation<typeof fr> = {
  'device.openElsewhere': 'The register is open in another window',
  'device.takenOver': 'The register now runs in another window',
  'device.oneWindow':
    'Only one window at a time can use it. If you continue here, the other one stops: first finish any payment that is under way there.',
  'device.continueHere': 'Continue here',
  'device.startFailed': 'The register could not start',
  'device.tryAgain': 'Try again',
};
