import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Whether this machine's user has asked for less motion. */
export function useReduceMotion(): boolean {
  const [isReduced, setIsReduced] = useState(false);
  useEffect(() => {
    AccessibilityInfo.isReduceMotionEnabled().then(setIsReduced, () => {});
  }, []);
  return isReduced;
}
