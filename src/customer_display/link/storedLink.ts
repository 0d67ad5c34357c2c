import { platform } from '../../platform/platform';

/** A link holds the key by which the two devices know each other: it lies among the secrets. */
export function storedLink<Link extends object>(key: string) {
  return {
    async read(): Promise<Link | null> {
      const stored = await platform.secure.get(key);
      return stored ? JSON.parse(stored) : null;
    },
    /** What the back office says again needn't be kept at all costs. */
    async keep(link: Link | null): Promise<void> {
      await (link ? platform.secure.set(key, JSON.stringify(link)) : platform.secure.remove(key)).catch(
        () => {},
      );
    },
  };
}
