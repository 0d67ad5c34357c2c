import { platform } from '../../platform/platform';
import { useKeyboardHeight } from '../window/useKeyboardHeight';

/** What the on-screen keyboard covers where the system doesn't make room for it by itself. */
export function useAndroidKeyboardHeight(): number {
  const height = useKeyboardHeight();
  return platform.os === 'android' ? height : 0;
}
