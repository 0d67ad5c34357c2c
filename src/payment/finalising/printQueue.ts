const MOST_MS = 30_000;

/** A print that hangs keeps the next sale's waiting only so long; its own work goes on to its end. */
export async function plafonner(job: () => Promise<unknown>, most = MOST_MS): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    await Promise.race([
      job(),
      new Promise((_, reject) => {
        timer = setTimeout(() => reject(new Error('Impression abandonnée : délai dépassé')), most);
      }),
    ]);
  } finally {
    clearTimeout(timer);
  }
}

let tail: Promise<void> = Promise.resolve();

/** The prints of all sales, one after the other. */
export const printQueue = {
  add(job: () => Promise<unknown>): void {
    tail = tail
      .then(() => plafonner(job))
      .catch((error) => console.error("Erreur lors de l'impression de la vente:", error));
  },

  /** Resolves when everything added so far has been printed, has failed or was abandoned. */
  ended: (): Promise<void> => tail,
};
