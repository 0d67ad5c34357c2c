import { type ReactNode, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import type { Level } from './layers/LEVELS';
import { pageElement } from './layers/pageElement';
import { layersHaveChanged, now, wasForNotice } from './layers/tapGuard';

/** Nobody has read it sooner: who taps there then was aiming at what it has just covered. */
const READ_MS = 500;

/** Hears of each press beside the notice before what that was aimed at; false keeps it from there. */
export type HearPress = (pressed: Element) => boolean;

type Props = {
  onPressBeside: HearPress;
  /** Asked by a press on what it shows, and by the back action. */
  onRequestClose?: (() => void) | undefined;
  level?: Level | undefined;
  children: ReactNode;
};

/** Lies over the whole window, but takes no focus and only the presses on what it shows: all else works on below it. */
export function NoticeLayer({ onPressBeside, onRequestClose, level = 'notice', children }: Props) {
  const [element, setElement] = useState<HTMLElement>();
  const press = useEffectEvent(onPressBeside);
  const back = useEffectEvent(() => onRequestClose?.());

  useLayoutEffect(() => {
    const layer = pageElement(level);
    layer.style.pointerEvents = 'none';
    setElement(layer);
    layersHaveChanged();
    const shown = now();
    const hear = (event: MouseEvent) => {
      const pressed = event.target as Element;
      if (!layer.contains(pressed)) {
        if (press(pressed)) return;
        event.stopPropagation();
      } else if (event.timeStamp - shown > READ_MS) back();
      else return;
      wasForNotice();
    };
    const goBack = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || layer.matches('[inert]')) return;
      event.preventDefault();
      event.stopPropagation();
      back();
    };
    // After the guard has dropped what nobody has meant.
    document.addEventListener('click', hear, true);
    // Before any dialog below it.
    window.addEventListener('keydown', goBack, true);
    return () => {
      document.removeEventListener('click', hear, true);
      window.removeEventListener('keydown', goBack, true);
      layer.remove();
    };
  }, [level]);

  return element && createPortal(children, element);
}
