import { wait } from '../platform/time/wait';
import { NexiOpiService } from './NexiOpiService';
import type { TpeDriver } from './TpeDriver';
import { terminalUse } from './terminalUse';

/** A Nexi terminal wants a rest of several seconds before it hears anything. */
const PATIENCE = 20_000;
const PATIENCE_WHEN_IT_HANGS = 3000;

/** Ends the connection to the terminal, also under an operation that it doesn't answer any more. */
export async function switchOffTerminal(driver: TpeDriver): Promise<void> {
  const wasInUse = terminalUse.takeAway();
  const steps = ['logout', 'disconnect', 'dispose'] as const;
  // A payment begun meanwhile would lose its connection, and with it what became of the card.
  await terminalUse.run(async (takenAway) => {
    for (const step of driver === NexiOpiService ? steps : (['deactivate', ...steps] as const)) {
      takenAway.throwIfAborted();
      const answer = driver[step]();
      const patience = wait(wasInUse ? PATIENCE_WHEN_IT_HANGS : PATIENCE);
      await Promise.race([wasInUse ? answer.catch(() => {}) : answer, patience]);
    }
  });
}
