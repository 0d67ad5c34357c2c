import { errorText } from '../data/errorText';
import { avecDureeMinimale } from '../ui/avecDureeMinimale';
import { useToast } from '../ui/toasts/useToast';
import { useOneAtATime } from '../ui/useOneAtATime';

const DUREE_VISIBLE = 400;

/**
 * Changes the cash session once, however often the button is pressed, and says why when that fails. `onDone` always
 * follows a change that was stored: by that time the session's new state may have taken the calling screen away.
 */
export function useChangement() {
  const { showError } = useToast();
  const { isRunning, run } = useOneAtATime();

  async function changer<V>(
    change: () => Promise<V>,
    { onDone, erreur, log }: { onDone: (result: V) => void; erreur: string; log: string },
  ): Promise<void> {
    const changed = await run(async () => {
      try {
        return { result: await avecDureeMinimale(change, DUREE_VISIBLE) };
      } catch (error) {
        console.error(log, error);
        showError(errorText(error, erreur));
        return null;
      }
    });
    if (changed) onDone(changed.result);
  }

  return { changer, enCours: isRunning };
}
