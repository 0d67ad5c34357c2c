/** Comes back when a zero timer fires: what waits for the page's one thread runs first. */
function rendreLaMain(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 0));
}

/** For long work: to be awaited after each step, it lets everybody else run once the slice has taken its time. */
export function pauseWhenDue(budgetMs = 12): () => Promise<void> {
  let start = Date.now();
  return async () => {
    if (Date.now() - start < budgetMs) return;
    await rendreLaMain();
    start = Date.now();
  };
}
