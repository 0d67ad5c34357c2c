/*
 * Joins the id of one screen to the level editor with the phone options, and holds the layout
 * state that the editor changes.
 */
import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { LevelEditor } from './LevelEditor';
import { PHONE } from './layoutOptions';
import { ecransEnOrdre } from './layoutReads';
import { openLayout } from './layoutState';

type Props = {
  /** Its id. */
  selectedEcran: string;
  onBack: () => void;
};

/** The buttons of one screen, on a phone. */
export function BoutonsManageMobile({ selectedEcran, onBack }: Props) {
  const ecran = useRemembered(ecransEnOrdre).find(({ id }) => id === selectedEcran) ?? null;
  // Opened once, at mounting. Another selectedEcran wouldn't reset it, so the caller must give
  // each screen its own key.
  const [state, setState] = useState(() => openLayout(selectedEcran));
  return <LevelEditor options={PHONE} ecran={ecran} state={state} onChange={setState} onBack={onBack} />;
}
