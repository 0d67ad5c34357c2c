import { type ReactNode, useCallback, useContext } from 'react';
import { type Act, ChangeRightContext } from './ChangeRightContext';

/** Around a form: what it stores takes the right to do just this. */
export function RightTo({ act, children }: { act: Act; children: ReactNode }) {
  const may = useContext(ChangeRightContext);
  const mayHere = useCallback((inner: Act = act) => may(inner), [may, act]);
  return <ChangeRightContext value={mayHere}>{children}</ChangeRightContext>;
}
