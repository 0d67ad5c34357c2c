import {
  createContext,
  type ReactNode,
  type SyntheticEvent,
  useContext,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { LEVELS, type Level } from './layers/LEVELS';
import { openLayer } from './layers/openLayer';
import { SubmitContext } from './layers/SubmitContext';
import { type HearPress, NoticeLayer } from './NoticeLayer';

const AroundLevel = createContext<Level>('notice');

type Props = {
  visible: boolean;
  /** Escape, the system's back action; without it the layer stays. */
  onRequestClose?: () => void;
  /** The back action does nothing once something was typed in the layer, or in one that was opened from it. */
  keepsTyped?: boolean;
  level?: Level;
  /** Makes a notice of it: all that it doesn't cover works on. */
  onPressBeside?: HearPress | undefined;
  children: ReactNode;
};

/**
 * A layer over the whole window that takes all presses, keys and the focus until it goes away.
 * What is opened from inside a layer is never below it.
 */
export function Modal({ visible, onPressBeside, ...layer }: Props) {
  if (!visible) return null;
  return onPressBeside ? <NoticeLayer {...layer} onPressBeside={onPressBeside} /> : <OpenModal {...layer} />;
}

function OpenModal({
  onRequestClose,
  keepsTyped = false,
  level: wanted = 'dialog',
  children,
}: Omit<Props, 'visible' | 'onPressBeside'>) {
  const around = useContext(AroundLevel);
  const level = LEVELS[wanted] < LEVELS[around] ? around : wanted;
  const [element, setElement] = useState<HTMLElement>();
  const isTyped = useRef(false);
  const back = useEffectEvent(() => {
    if (!keepsTyped || !isTyped.current) onRequestClose?.();
  });

  useLayoutEffect(() => {
    const layer = openLayer(level, () => back());
    setElement(layer.element);
    return layer.close;
  }, [level]);

  if (!element) return null;
  return createPortal(
    <AroundLevel value={level}>
      <SubmitContext value={null}>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: it only keeps presses and keys in here from whatever opened the layer */}
        <div
          role="presentation"
          className="layer"
          style={{ display: 'flex', flex: 1 }}
          onChangeCapture={({ target }) => {
            // Nobody misses what was only looked for.
            if (!(target as Element).matches('[inputmode=search]')) isTyped.current = true;
          }}
          onClickCapture={({ target }) => {
            if ((target as Element).closest('[data-every-tap]')) isTyped.current = true;
          }}
          onClick={stop}
          onKeyDown={stop}
        >
          {children}
        </div>
      </SubmitContext>
    </AroundLevel>,
    element,
  );
}

function stop(event: SyntheticEvent) {
  event.stopPropagation();
}
