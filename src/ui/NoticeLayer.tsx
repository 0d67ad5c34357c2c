import { type ReactNode, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import type { Level } from './layers/LEVELS';
import { pageElement } from './layers/pageElement';
import { layersHaveChanged, wasForNotice } from './layers/tapGuard';

/** Hears of each press before what that was aimed at; false keeps it from there. */
export type HearPress = (pressed: Element) => boolean;

type Props = {
  onEachPress: HearPress;
  onRequestClose?: (() => void) | undefined;
  level?: Level | undefined;
  children: ReactNode;
};

/** Lies over the whole window and takes only the presses on what it shows: all else works on below it. */
export function NoticeLayer({ onEachPress, onRequestClose, level = 'notice', children }: Props) {
  const [element, setElement] = useState<HTMLElement>();
  const press = useEffectEvent(onEachPress);
  const back = useEffectEvent(() => onRequestClose?.());

  useLayoutEffect(() => {
    const layer = pageElement(level);
    layer.style.pointerEvents = 'none';
    setElement(layer);
    layersHaveChanged();
    const hear = (event: MouseEvent) => {
      if (press(event.target as Element)) return;
      event.stopPropagation();
      wasForNotice();
    };
    const goBack = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || layer.matches('[inert]')) return;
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
      layersHaveChanged();
    };
  }, [level]);

  return element && createPortal(children, element);
}
