import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';

/** Keeps the register within reach of the others where the machine would put it to sleep. */
export const MeshForegroundService = {
  /** False where there is nothing to start, or it didn't. */
  async start(): Promise<boolean> {
    if (platform.os !== 'android' || !platform.meshService) return false;
    try {
      await platform.meshService.start(
        i18n.t('settings.multiCaisse.meshService.notificationTitle'),
        i18n.t('settings.multiCaisse.meshService.notificationText'),
      );
      return true;
    } catch (error) {
      console.warn('[Maillage] Service de premier plan indisponible:', messageOf(error));
      return false;
    }
  },

  async stop(): Promise<void> {
    if (platform.os !== 'android') return;
    try {
      await platform.meshService?.stop();
    } catch (error) {
      console.warn('[Maillage] Arret du service impossible:', messageOf(error));
    }
  },
};
