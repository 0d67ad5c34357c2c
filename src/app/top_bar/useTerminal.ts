/*
 * Polls the state of the payment terminal for as long as the component using the hook is mounted,
 * and lets that component put in a newer state between two polls.
 */
import { useEffect, useState } from 'react';
import { readSetting } from '../../data/settings/readSetting';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { readTerminalState } from '../../terminals/readTerminalState';
import type { TerminalChipState } from '../../terminals/TerminalChipState';

const EVERY = 20_000;
/** Until it is ready: after a start that takes some seconds. */
const SOON = 2000;

type Terminal = { readonly tpeModel: string; readonly state: TerminalChipState | null };

async function read(): Promise<Terminal | null> {
  // A mode counts only if it is enabled and of this type.
  const isBound = ModePaiementService.getActiveModes().some(
    ({ tpeEnabled, tpeType }) => tpeEnabled === true && tpeType === 'worldline_tim',
  );
  if (!isBound) return null;
  const tpeModel = readSetting('tpe_model');
  // A failed read becomes a state of its own, so it doesn't break off the polling.
  return { tpeModel, state: await readTerminalState(tpeModel).catch(() => 'inconnu' as const) };
}

/** The payment terminal, looked after while the bar is shown; null where no payment mode needs one. */
export function useTerminal() {
  const [terminal, setTerminal] = useState<Terminal | null>(null);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isShown = true;
    async function look(): Promise<void> {
      const found = await read();
      // The read may end after unmounting; going on would set a timer that nobody clears.
      if (!isShown) return;
      setTerminal(found);
      // Set only after the read, so polls never overlap. 'deconnecte' is looked at again after 2
      // seconds, 'pret' or no terminal after 20.
      timer = setTimeout(look, found?.state && found.state !== 'pret' ? SOON : EVERY);
    }
    void look();
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, []);

  return {
    terminal,
    // While no terminal is known, a reported state is dropped.
    setState: (state: TerminalChipState | null) => setTerminal((known) => known && { ...known, state }),
  };
}
