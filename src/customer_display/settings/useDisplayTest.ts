/*
 * Tries out the customer display with the values now in the form and reports the result as a
 * toast. `test` picks the path by type: the second screen for LCD, the serial port otherwise. Both
 * paths first ask whether the device is there and only then send the two lines. A thrown error
 * from either ends in one shared message, and only one test runs at a time.
 */
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { SerialCommunicationService } from '../../printing/SerialCommunicationService';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { AfficheurDisplayService } from '../AfficheurDisplayService';
import { AfficheurVFDService } from '../AfficheurVFDService';
import { CustomerDisplayBroadcast } from '../CustomerDisplayBroadcast';
import { CustomerScreenBridge } from '../CustomerScreenBridge';
import type { AfficheurForm } from './afficheurForm';

/** Long enough to look up and read. */
const SHOWN_MS = 5000;

/** Shows the two lines on the display as it is set up in the form, stored or not. */
export function useDisplayTest({ type, port, baudRate, ligne1, ligne2 }: AfficheurForm) {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();

  // The callers' form may hold an empty port, for which there is nothing to open, so that case
  // ends with its own message.
  async function testSerial(): Promise<void> {
    if (!port) {
      showError(t('settings.afficheurSettings.toast.portRequired'));
      return;
    }
    // What is sent to a missing display counts as sent, so that it holds up no sale.
    const isThere = await SerialCommunicationService.testConnection(port, baudRate);
    // Both answers must be true for success; if the connection test fails, nothing is sent.
    // `isActif` is set to true here and not taken from any stored record.
    const isSent =
      isThere &&
      (await AfficheurVFDService.sendTestMessage({
        port,
        baudRate,
        isActif: true,
        typeConnexion: 'COM',
        messageBienvenue: ligne1,
        messageAttente: ligne2,
      }));
    if (isSent)
      showSuccess(
        t('settings.afficheurSettings.toast.testVfdSuccess'),
        t('settings.afficheurSettings.toast.testVfdTitle'),
      );
    else showError(t('settings.afficheurSettings.toast.testVfdFailed'));
  }

  // Asks for the screen again at the moment of the test, as it may have been unplugged since the
  // page last looked. After a successful test, the usual content returns five seconds later
  // through a timer that isn't bound to the page, so leaving the page doesn't leave the test lines
  // standing.
  async function testScreen(): Promise<void> {
    if (!(await CustomerScreenBridge.isAvailable()))
      showError(t('settings.afficheurSettings.toast.noSecondaryDisplayError'));
    else if (await AfficheurDisplayService.showWelcomeMessage(ligne1, ligne2)) {
      // A guest may be waiting for the bill.
      setTimeout(CustomerDisplayBroadcast.showAgain, SHOWN_MS);
      showSuccess(
        t('settings.afficheurSettings.toast.testLcdSuccess'),
        t('settings.afficheurSettings.toast.testLcdTitle'),
      );
    } else {
      // The inner text becomes the `error` value of the surrounding message, so the toast names a
      // cause although nothing was thrown.
      const error = t('settings.afficheurSettings.toast.noSecondaryDisplayError');
      showError(t('settings.afficheurSettings.toast.testLcdFailed', { error }));
    }
  }

  // `isRunning` goes out as `isTesting`, which the settings page uses to disable its button during
  // a test.
  const { run, isRunning } = useOneAtATime();
  const test = () =>
    run(async () => {
      try {
        // The await has to stay inside the `try`: without it a rejected promise would slip past
        // the catch, and no toast would appear.
        await (type === 'LCD' ? testScreen() : testSerial());
      } catch (error) {
        console.error('Erreur lors du test:', error);
        showError(
          t('settings.afficheurSettings.toast.testError', { error: errorText(error) }),
          t('settings.afficheurSettings.toast.testErrorTitle'),
        );
      }
    });
  return { test, isTesting: isRunning };
}
