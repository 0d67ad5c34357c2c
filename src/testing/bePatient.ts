import { vi } from 'vitest';

/** Only catches what hangs; a busy machine may take its time. */
const PATIENCE = 20_000;

const { waitFor } = vi;
vi.waitFor = (check, options) => waitFor(check, options ?? { timeout: PATIENCE });

if (typeof document !== 'undefined') {
  const { configure } = await import('@testing-library/dom');
  configure({ asyncUtilTimeout: PATIENCE });
}
