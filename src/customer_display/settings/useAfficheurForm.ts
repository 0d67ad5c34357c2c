import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { useAttempt } from '../../ui/useAttempt';
import { type AfficheurForm, readAfficheur, saveAfficheur } from './afficheurForm';

const PAUSE_MS = 1000;

/**
 * The display's settings, stored a second after the last change, or at once. One that can't be stored is told, and
 * what is stored shows again.
 */
export function useAfficheurForm() {
  const { t } = useTranslation();
  const attempt = useAttempt();
  const [form, setForm] = useState(readAfficheur);
  /** What waits to be stored. */
  const waiting = useRef<AfficheurForm | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  function store(): void {
    clearTimeout(timer.current);
    const changed = waiting.current;
    waiting.current = null;
    if (!changed) return;
    const end = attempt(
      () => {
        // A new display gets texts of its own where the form has none.
        if (saveAfficheur(changed) === 'created') setForm(readAfficheur());
      },
      { failure: t('settings.afficheurSettings.toast.saveFailed'), log: 'Afficheur non enregistré:' },
    );
    if (end !== true) void showStored(end);
  }

  async function showStored(end: false | Promise<boolean>): Promise<void> {
    await end;
    // What was typed since is stored soon.
    if (!waiting.current) setForm(readAfficheur());
  }

  const storeRest = useEffectEvent(store);
  useEffect(() => () => storeRest(), []);

  function change(changes: Partial<AfficheurForm>, isAtOnce = false): void {
    const changed = { ...form, ...waiting.current, ...changes };
    setForm(changed);
    waiting.current = changed;
    clearTimeout(timer.current);
    if (isAtOnce) store();
    else timer.current = setTimeout(store, PAUSE_MS);
  }

  return { form, change };
}
