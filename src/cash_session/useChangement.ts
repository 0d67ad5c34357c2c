import { useRef, useState } from 'react';
import { errorText } from '../data/errorText';
import { avecDureeMinimale } from '../ui/avecDureeMinimale';
import { useToast } from '../ui/toasts/useToast';

const DUREE_VISIBLE = 400;

/**
 * Changes the cash session once, however often the button is pressed, and says why when that fails. `onDone` always
 * follows a change that was stored: by that time the session's new state may have taken the calling screen away.
 */
export function useChangement() {
  const { showError } = useToast();
  const isRunning = useRef(false);
  const [enCours, setEnCours] = useState(false);

  async function changer<V>(
    change: () => Promise<V>,
    { onDone, erreur, log }: { onDone: (result: V) => void; erreur: string; log: string },
  ): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    setEnCours(true);
    let result: V;
    try {
      result = await avecDureeMinimale(change, DUREE_VISIBLE);
    } catch (error) {
      console.error(log, error);
      showError(errorText(error, erreur));
      return;
    } finally {
      isRunning.current = false;
      setEnCours(false);
    }
    onDone(result);
  }

  return { changer, enCours };
}
