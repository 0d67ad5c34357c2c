import { useState } from 'react';
import { errorText } from '../../data/errorText';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { untilAborted } from '../../platform/time/untilAborted';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { driverOf } from '../driverOf';
import { terminalErrorText } from '../terminalErrorText';
import { terminalUse } from '../terminalUse';
import { YavinLocalApiService } from '../yavin/YavinLocalApiService';
import { testNexiOpi, testWorldlineTim } from './connectionTests';
import { readTpeForm, settingsToSave, type TpeForm, type TpeSetting } from './tpeForm';

export type TestResult = { readonly success: boolean; readonly message: string };

/** The terminal's settings while they are edited, saved and tried. */
export function useTpeSettings() {
  const { t } = useTranslation();
  const toast = useToast();
  const [form, setForm] = useState(readTpeForm);
  const { isRunning: isTesting, run } = useOneAtATime();
  const [result, setResult] = useState<TestResult | null>(null);
  const change = (cle: TpeSetting, valeur: string) => setForm((now) => ({ ...now, [cle]: valeur }));

  /** Tries each of them, whatever becomes of the others; false when the operator was told that one failed. */
  function store(values: Partial<TpeForm>): boolean {
    const errors: unknown[] = [];
    for (const [cle, valeur] of Object.entries(values) as [TpeSetting, string][])
      try {
        saveRealmConfig(cle, valeur);
      } catch (error) {
        console.error(`Erreur sauvegarde ${cle}:`, error);
        errors.push(error);
      }
    if (errors.length === 0) return true;
    toast.showError(errorText(errors[0], t('settings.tpeSettings.errors.notSaved')));
    return false;
  }

  function save(): void {
    const { tpe_model } = form;
    const { missing, values } = { missing: null, values: {}, ...settingsToSave(form) };
    const isStored = store({ tpe_model, ...values });
    if (missing) toast.showError(t(missing));
    else if (isStored) toast.showSuccess(t('settings.tpeSettings.success.saved'));
  }

  function chooseModel(tpe_model: string): void {
    change('tpe_model', tpe_model);
    store({ tpe_model });
  }

  async function testDriver(): Promise<void> {
    const isNexi = form.tpe_model === 'nexi_opi';
    const driver = driverOf(form.tpe_model);
    if (!isNexi && platform.os !== 'android') {
      toast.showError(t('settings.tpeSettings.errors.androidOnly'));
      return;
    }
    if (!driver.isAvailable()) {
      toast.showError(t(`settings.tpeSettings.errors.${isNexi ? 'nexi' : 'tim'}NotAvailable`));
      return;
    }
    setResult(null);
    save();
    const say = (message: string) => setResult({ success: true, message });
    try {
      const success = await terminalUse.run(async (takenAway) => {
        try {
          // An automatic connection knows only the former settings, may go on for a minute, and ends this one when it
          // fails. And a Nexi terminal counts as connected before anybody has reached it.
          if (driver.isAutoConnecting || (isNexi && !(await driver.isReady())))
            await untilAborted(takenAway, driver.dispose());
          return await (isNexi ? testNexiOpi : testWorldlineTim)(form, say, takenAway);
        } catch (error) {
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
      const { ok, error } = await terminalUse.run(() => YavinLocalApiService.ping(host));
      setResult({ success: ok, message: ok ? 'Terminal joignable (ping OK)' : error || 'Ping échoué' });
      if (ok) toast.showSuccess(t('settings.tpeSettings.success.yavinReachable'));
      else toast.showError(error || t('settings.tpeSettings.errors.pingFailed'));
    } catch (error) {
      const message = messageOf(error, '');
      setResult({ success: false, message: message || 'Erreur réseau' });
      toast.showError(message || t('settings.tpeSettings.errors.testError'));
    }
  }

  return {
    form,
    change,
    chooseModel,
    save,
    testDriver: () => run(testDriver),
    ping: () => run(ping),
    isTesting,
    result,
  };
}
