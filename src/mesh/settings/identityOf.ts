/*
 * Turns the settings store into an object of getters, so that whoever holds it reads the store
 * afresh at each access and no value is copied when it is built. The base currency alone comes
 * from getDeviseActive.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import type { MeshIdentity } from '../transport/MultiCaisseLink';
import type { MultiCaisseSettingsStore } from './MultiCaisseSettingsStore';

/** This register as the links present it, at each use as it is then. */
export function identityOf(settings: MultiCaisseSettingsStore): MeshIdentity {
  return {
    get deviceId() {
      return settings.deviceId;
    },
    get deviceName() {
      return settings.deviceName;
    },
    get pairedBl() {
      return settings.pairedBl;
    },
    get deviseBase() {
      return getDeviseActive().code;
    },
    get secret() {
      return settings.secret;
    },
    get codeCaisse() {
      return settings.codeCaisse;
    },
    ensureIdentity: () => settings.ensureIdentity(),
  };
}
