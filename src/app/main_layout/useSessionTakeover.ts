import { resoudreAffichageTiroir } from '../../cash_session/resoudreAffichageTiroir';
import { useSessionOuverte } from '../../cash_session/useSessionOuverte';
import { useSetting } from '../../data/settings/useSetting';
import { useWindow } from '../../ui/useWindow';

/** Whether a cash session must be opened before anything is sold. */
export function useSessionTakeover(): boolean {
  const { isTablet } = useWindow();
  const sessionOuverte = useSessionOuverte();
  const mode = useSetting('cash_drawer_mode');
  return resoudreAffichageTiroir({ mode, isTablet, sessionOuverte }).takeover;
}
