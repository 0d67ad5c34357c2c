import { useLayoutEffect, useRef, useState } from 'react';

type Actions = Readonly<Record<string, (...args: never[]) => unknown>>;

/**
 * The same functions at every drawing, which do what those of the last drawing say: so that what takes them isn't
 * drawn again. For event handlers only.
 *
 * React renews no `useEffectEvent` in a component under `memo` or `forwardRef`: it goes on calling the functions of the
 * first drawing. What such a component reaches, by whatever hook, takes its functions from here.
 */
export function useStableActions<A extends Actions>(actions: A): A {
  const latest = useRef(actions);
  useLayoutEffect(() => {
    latest.current = actions;
  });
  const [stable] = useState(
    () =>
      Object.fromEntries(
        Object.keys(actions).map((name) => [name, (...args: never[]) => latest.current[name]!(...args)]),
      ) as A,
  );
  return stable;
}
