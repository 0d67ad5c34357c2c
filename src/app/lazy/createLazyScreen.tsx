import { type ComponentType, lazy, Suspense } from 'react';
import type { TextKey } from '../../i18n/TextKey';
import { LazyScreenFallback } from './LazyScreenFallback';

/**
 * A heavy screen that is fetched when it is first shown, with a placeholder until it has come. From then on it shows
 * at once.
 */
export function createLazyScreen<P extends object>(
  loader: () => Promise<ComponentType<P>>,
  screenName: TextKey,
): ComponentType<P> {
  const Screen = lazy(async () => ({ default: await loader() })) as unknown as ComponentType<P>;
  return (props) => (
    <Suspense fallback={<LazyScreenFallback screenName={screenName} />}>
      <Screen {...props} />
    </Suspense>
  );
}
