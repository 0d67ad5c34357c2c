import { useCallback, useEffect, useRef, useState } from 'react';
import { platform } from '../../platform/platform';
import type { Sound } from '../../platform/Signals';
import errorSound from './barcode_error.wav';

const SHOWN_MS = 5000;

/** Raises the alarm for a scanned code that no article carries: nobody looks at the screen while scanning. */
export function useBarcodeUnknown() {
  const [unknownCode, setUnknownCode] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const sound = useRef<Sound>(undefined);

  useEffect(() => {
    let isGone = false;
    platform.signals.loadSound(errorSound).then(
      (loaded) => {
        if (isGone) loaded.release();
        else sound.current = loaded;
      },
      (error) => console.warn('[useBarcodeUnknown] Son barcode_error.wav non chargé:', error.message),
    );
    return () => {
      isGone = true;
      clearTimeout(timer.current);
      sound.current?.release();
      sound.current = undefined;
    };
  }, []);

  const hide = useCallback(() => {
    clearTimeout(timer.current);
    setUnknownCode(null);
  }, []);

  const alarm = useCallback(() => {
    platform.signals.vibrate([200, 100, 200]);
    sound.current?.play();
  }, []);

  const showError = useCallback(
    (code: string) => {
      // One that is still in view stays so: else its article would leave unpaid.
      setUnknownCode((shown) => [...new Set(shown?.split('\n')).add(code)].join('\n'));
      alarm();
      clearTimeout(timer.current);
      timer.current = setTimeout(hide, SHOWN_MS);
    },
    [alarm, hide],
  );

  return { visible: unknownCode !== null, unknownCode: unknownCode ?? '', alarm, showError, hide };
}
