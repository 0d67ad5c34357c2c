const TICK_MS = 1000;

type Work = { readonly ticks: number; passed: number; readonly run: () => void };

const works = new Set<Work>();
let clock: Worker | undefined;

function tick(): void {
  for (const work of works) {
    work.passed++;
    if (work.passed % work.ticks === 0) work.run();
  }
}

/**
 * Runs the work every so many seconds, also while the page is hidden: a browser lets the page's own timers go only
 * once a minute then. Returns the function that ends it.
 */
export function steadyInterval(run: () => void, seconds: number): () => void {
  if (typeof Worker === 'undefined') {
    const timer = setInterval(run, seconds * TICK_MS);
    return () => clearInterval(timer);
  }
  const work = { ticks: seconds, passed: 0, run };
  works.add(work);
  if (!clock) {
    clock = new Worker(new URL('./clock.worker.ts', import.meta.url), { type: 'module' });
    clock.onmessage = tick;
  }
  return () => {
    works.delete(work);
    if (works.size > 0) return;
    clock?.terminate();
    clock = undefined;
  };
}
