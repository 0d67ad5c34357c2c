import { type ComponentType, useEffect, useReducer, useState } from 'react';
import type { TextKey } from '../../i18n/TextKey';
import { LazyScreenFallback } from './LazyScreenFallback';

/**
 * A heavy screen that is fetched when it is first shown, with a placeholder until it has come. From then on it shows
 * at once. Unlike React's own `lazy`, this one asks again after the device couldn't be reached.
 */
export function createLazyScreen<P extends object>(
  loader: () => Promise<ComponentType<P>>,
  screenName: TextKey,
): ComponentType<P> {
  let Screen: ComponentType<P> | undefined;
  return (props) => {
    const [, drawAgain] = useReducer((drawings: number) => drawings + 1, 0);
    const [failure, setFailure] = useState<Error>();
    useEffect(() => {
      if (Screen) return;
      loader().then((loaded) => {
        Screen = loaded;
        drawAgain();
      }, setFailure);
    }, []);
    if (failure) throw failure;
    return Screen ? <Screen {...props} /> : <LazyScreenFallback screenName={screenName} />;
  };
}
