import { TpeError } from './TpeError';

/** The work's outcome, or a failure when it takes longer than this. The work itself goes on. */
export async function inTime<R>(milliseconds: number, work: Promise<R>): Promise<R> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new TpeError('Le terminal ne répond pas.')), milliseconds);
  });
  try {
    return await Promise.race([work, late]);
  } finally {
    clearTimeout(timer);
  }
}
