import { useEffect, useState } from 'react';

const USUAL_MS = 8000;

type Slides = {
  readonly isShown: boolean;
  /** Beside a bill they change less often. */
  readonly isBeside: boolean;
  readonly count: number;
  readonly dureeVisuelMs: number | undefined;
};

/** How many slides have been shown since the first one. */
export function useSlides({ isShown, isBeside, count, dureeVisuelMs }: Slides): number {
  const [step, setStep] = useState(0);
  const isMoving = isShown && count > 1;
  const every = (dureeVisuelMs || USUAL_MS) * (isBeside ? 3 : 1);
  useEffect(() => {
    if (!isMoving) return setStep(0);
    const timer = setInterval(() => setStep((shown) => shown + 1), every);
    return () => clearInterval(timer);
  }, [isMoving, every]);
  return step;
}
