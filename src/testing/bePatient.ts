import { unstable_IdlePriority, unstable_scheduleCallback } from 'scheduler';
import { vi } from 'vitest';
import './drawnComponents';

/** Only catches what hangs; a busy machine may take its time. */
const PATIENCE = 20_000;

const { waitFor } = vi;
vi.waitFor = (check, options) => waitFor(check, options ?? { timeout: PATIENCE });

if (typeof document !== 'undefined') {
  const { configure, getConfig } = await import('@testing-library/react');
  const { asyncWrapper } = getConfig();
  configure({
    asyncUtilTimeout: PATIENCE,
    // What was waited for is on the screen before React has told it what a tap does: that comes when it has a moment.
    asyncWrapper: (work) =>
      asyncWrapper(async () => {
        const found = await work();
        await new Promise((resolve) => {
          unstable_scheduleCallback(unstable_IdlePriority, resolve);
        });
        return found;
      }),
  });
}
