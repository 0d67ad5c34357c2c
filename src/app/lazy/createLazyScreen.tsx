import { type ComponentType, useEffect, useReducer, useState } from 'react';
import type { TextKey } from '../../i18n/TextKey';
import { LazyScreenFallback } from './LazyScreenFallback';

type LazyScreen<P> = ComponentType<P> & {
  /** Has the screen ready before anybody asks for it; rejects while the device can't be reached. */
  readonly prepare: () => Promise<void>;
};

/**
 * A heavy screen that is fetched when it is first shown, with a placeholder until it has come. From then on it shows
 * at once. Unlike React's own `lazy`, this one asks again after the device couldn't be reached.
 */
export function createLazyScreen<P extends object>(
  loader: () => Promise<ComponentType<P>>,
  screenName: TextKey,
): LazyScreen<P> {
  let Screen: ComponentType<P> | undefined;
  const prepare = async () => {
    Screen ??= await loader();
  };
  return Object.assign(
    (props: P) => {
      const [, drawAgain] = useReducer((drawings: number) => drawings + 1, 0);
      const [failure, setFailure] = useState<Error>();
      useEffect(() => {
        if (!Screen) prepare().then(drawAgain, setFailure);
      }, []);
      if (failure) throw failure;
      return Screen ? <Screen {...props} /> : <LazyScreenFallback screenName={screenName} />;
    },
    { prepare },
  );
}
