const underWay = new Set<string>();

/** Does nothing while the work of this name is still under way: a second tap must not print a second time. */
export async function onceAtATime<R>(name: string, work: () => Promise<R>): Promise<R | undefined> {
  if (underWay.has(name)) return undefined;
  underWay.add(name);
  try {
    return await work();
  } finally {
    underWay.delete(name);
  }
}
