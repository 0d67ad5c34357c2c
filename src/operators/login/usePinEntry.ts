import { useRef, useState } from 'react';
import { PIN_LENGTH } from './PIN_LENGTH';

/** The digits typed so far. The screen is drawn from their number alone. */
export function usePinEntry() {
  const digits = useRef('');
  const [count, setCount] = useState(0);

  function change(next: string): void {
    digits.current = next;
    setCount(next.length);
  }

  return {
    count,
    digits,
    /** True when this was the last digit that fits; one too many does nothing. */
    add(digit: string): boolean {
      if (digits.current.length === PIN_LENGTH) return false;
      change(digits.current + digit);
      return digits.current.length === PIN_LENGTH;
    },
    removeLast: () => change(digits.current.slice(0, -1)),
    clear: () => change(''),
  };
}
