import type { Steps } from './ObjectStore';

/** Does work that could pause without a pause. */
export function toEnd<R>(steps: Steps<R>): R {
  for (;;) {
    const step = steps.next();
    if (step.done) return step.value;
  }
}
