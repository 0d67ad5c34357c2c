import { useContext, useRef } from 'react';
import type { TextInputProps } from 'react-native';
import { SAME_FRAME_MS } from '../../platform/keys/KeySorter';
import { SubmitContext } from './SubmitContext';

/** Nobody types so many characters at a scanner's pace. */
const SHORTEST_CODE = 4;

/** For a text field: Enter submits the dialog around it, unless it only ends a code that a scanner has typed. */
export function useSubmitKey(): Pick<TextInputProps, 'onKeyPress' | 'onSubmitEditing' | 'submitBehavior'> {
  const submit = useContext(SubmitContext);
  const pace = useRef({ time: 0, fastKeys: 0 });
  if (!submit) return {};
  return {
    onKeyPress({ timeStamp }) {
      const isFast = timeStamp - pace.current.time <= SAME_FRAME_MS;
      pace.current = { time: timeStamp, fastKeys: isFast ? pace.current.fastKeys + 1 : 0 };
    },
    onSubmitEditing() {
      if (pace.current.fastKeys < SHORTEST_CODE) submit();
    },
    // What the form then finds wrong can be mended at once.
    submitBehavior: 'submit',
  };
}
