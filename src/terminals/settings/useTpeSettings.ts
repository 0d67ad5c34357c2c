/*
 * Holds the form of the terminal settings page and carries out its actions: edit, choose a model,
 * save, test and ping. Edits stay in memory until save passes them through settingsToSave and then
 * to the store. A test saves first, then reserves the terminal through terminalUse, so that it
 * can't run into a payment, and leaves its outcome in result and in a toast.
 */
import { useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { untilAborted } from '../../platform/time/untilAborted';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { knownTpeModel, TERMINAL_MODELS } from '../TERMINAL_MODELS';
import { terminalErrorText } from '../terminalErrorText';
import { terminalUse } from '../terminalUse';
import { YavinLocalApiService } from '../yavin/YavinLocalApiService';
import { CONNECTION_TESTS } from './connectionTests';
import { readTpeForm, saveTpeSettings, settingsToSave, type TpeForm, type TpeSetting } from './tpeForm';

export type TestResult = { readonly success: boolean; readonly message: string };

/** The terminal's settings while they are edited, saved and tried. */
export function useTpeSettings() {
  const { t } = useTranslation();
  const toast = useToast();
  // Passed as a function, so the stored settings are read for the first render only and later
  // renders don't overwrite what was typed.
  const [form, setForm] = useState(readTpeForm);
  const testing = useChange();
  const storing = useChange();
  const [result, setResult] = useState<TestResult | null>(null);
  // Builds on the latest form, so two changes before the next render both survive.
  const change = (cle: TpeSetting, valeur: string) => setForm((now) => ({ ...now, [cle]: valeur }));

  const store = (values: Partial<TpeForm>, onDone?: () => void) =>
    storing.change(() => saveTpeSettings(values), {
      failure: t('settings.tpeSettings.errors.notSaved'),
      log: 'Réglages du terminal non enregistrés:',
      onDone,
    });

  async function save(): Promise<void> {
    const { tpe_model } = form;
    const toSave = settingsToSave(form);
    // Either the key of the text for the missing field, or false.
    const missing = 'missing' in toSave && toSave.missing;
    // The model is stored even when a field is missing; spreading false adds nothing. With an
    // empty nexi_ip_address, for example, only tpe_model is written, and the error below replaces
    // the success toast.
    await store({ tpe_model, ...('values' in toSave && toSave.values) }, () => {
      if (!missing) toast.showSuccess(t('settings.tpeSettings.success.saved'));
    });
    if (missing) toast.showError(t(missing));
  }

  function chooseModel(tpe_model: string): void {
    change('tpe_model', tpe_model);
    // Takes the argument because form still holds the former model until the next render.
    void store({ tpe_model });
  }

  async function testDriver(): Promise<void> {
    const model = knownTpeModel(form.tpe_model);
    const { driver, isDrivenHere, texts } = TERMINAL_MODELS[model];
    // Both refusals come before anything is saved or the last result is cleared.
    if (!isDrivenHere()) {
      toast.showError(t('settings.tpeSettings.errors.androidOnly'));
      return;
    }
    if (!driver.isAvailable()) {
      toast.showError(t(texts.unavailable));
      return;
    }
    setResult(null);
    await save();
    // Progress counts as success, so the last message of a test that went well stays on the page
    // as its result.
    const say = (message: string) => setResult({ success: true, message });
    try {
      const success = await terminalUse.run(async (takenAway) => {
        try {
          // An automatic connection knows only the former settings, may go on for a minute, and ends this one when it
          // fails. And a Nexi terminal counts as connected before anybody has reached it.
          if (driver.isAutoConnecting || (model === 'nexi_opi' && !(await driver.isReady())))
            await untilAborted(takenAway, driver.dispose());
          // The await matters: without it a rejection would bypass the catch below and the driver
          // wouldn't be disposed of.
          return await CONNECTION_TESTS[model](form, say, takenAway);
        } catch (error) {
          // Once taken away, the terminal may already serve the next operation, and disposing
          // would cut that one off. A failure of dispose itself is swallowed so that the first
          // error is the one reported.
          if (!takenAway.aborted) await driver.dispose().catch(() => {});
          throw error;
        }
      });
      toast.showSuccess(t(success));
    } catch (error) {
      const message = terminalErrorText(error, messageOf(error, 'Erreur de connexion'));
      setResult({ success: false, message });
      toast.showError(t('settings.tpeSettings.errors.connectionFailed', { message }));
    }
  }

  async function ping(): Promise<void> {
    const host = YavinLocalApiService.normalizeHostInput(form.yavin_local_host);
    if (!host) {
      toast.showError(t('settings.tpeSettings.errors.yavinHostMissingShort'));
      return;
    }
    setResult(null);
    try {
      // A ping reserves the terminal too, and while another operation runs it fails at once. An
      // unreachable host may also come back as ok false, hence the two ways to report a failure.
      const { ok, error } = await terminalUse.run(() => YavinLocalApiService.ping(host));
      setResult({ success: ok, message: ok ? 'Terminal joignable (ping OK)' : error || 'Ping échoué' });
      if (ok) toast.showSuccess(t('settings.tpeSettings.success.yavinReachable'));
      else toast.showError(error || t('settings.tpeSettings.errors.pingFailed'));
    } catch (error) {
      // The empty default lets the page and the toast each fall back to a text of their own.
      const message = messageOf(error, '');
      setResult({ success: false, message: message || 'Erreur réseau' });
      toast.showError(message || t('settings.tpeSettings.errors.testError'));
    }
  }

  /** Both tell themselves how they ended. */
  const attempt = (work: () => Promise<void>) =>
    testing.change(work, {
      failure: t('settings.tpeSettings.errors.testError'),
      log: 'Essai du terminal impossible:',
    });

  return {
    form,
    change,
    chooseModel,
    save,
    // Going through attempt is what makes isTesting true meanwhile.
    testDriver: () => attempt(testDriver),
    ping: () => attempt(ping),
    isTesting: testing.isRunning,
    result,
  };
}
