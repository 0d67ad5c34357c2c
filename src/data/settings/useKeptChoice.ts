import { useEffect, useState } from 'react';
import { platform } from '../../platform/platform';
import { answerOr } from '../answerOr';

/**
 * How somebody likes to see a list, as it was last chosen on this register; at first the first of the choices. When it
 * can't be read or kept, that only goes to the log.
 */
export function useKeptChoice<C extends string>(
  key: string,
  choices: readonly C[],
  failures: { readonly read: string; readonly write: string },
): [C, (choice: C) => void] {
  const [choice, setChoice] = useState(choices[0]!);

  // biome-ignore lint/correctness/useExhaustiveDependencies: as the screen opens
  useEffect(() => {
    let isCurrent = true;
    void answerOr(null, failures.read, async () => platform.keyValue.get(key)).then((stored) => {
      const known = choices.find((candidate) => candidate === stored);
      if (known && isCurrent) setChoice(known);
    });
    return () => {
      isCurrent = false;
    };
  }, []);

  return [
    choice,
    (chosen) => {
      setChoice(chosen);
      void answerOr(undefined, failures.write, async () => platform.keyValue.set(key, chosen));
    },
  ];
}
