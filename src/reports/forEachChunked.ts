import { pauseWhenDue } from './pauseWhenDue';

/** Visits the items in slices, between which sales, touches and screens go on. */
export async function forEachChunked<T>(
  items: ArrayLike<T>,
  callback: (item: T, index: number) => void,
  { budgetMs }: { readonly budgetMs?: number } = {},
): Promise<void> {
  const { length } = items;
  const pause = pauseWhenDue(budgetMs);
  for (let index = 0; index < length; index++) {
    callback(items[index]!, index);
    await pause();
  }
}
