import { placeWhileDragged } from './placeWhileDragged';

/** So long a finger rests on a handle before its row comes along. */
const HOLD_MS = 120;
/** This near to an edge the list scrolls along, by so much a frame. */
const EDGE = 48;
const SCROLL_STEP = 8;

function scrollerOf(element: HTMLElement): HTMLElement | null {
  for (let around = element.parentElement; around; around = around.parentElement)
    if (/auto|scroll/.test(getComputedStyle(around).overflowY)) return around;
  return null;
}

/**
 * Lets a finger drag the children of `list` by whatever in them is marked as `data-handle`. Only their styles follow
 * the finger; nothing is drawn anew before `onDrop`. The lifted child is marked as `data-lifted`. Returns the function
 * that ends it.
 */
export function dragRows(list: HTMLElement, onDrop: (from: number, to: number) => void): () => void {
  let end = () => {};

  function start(pressed: PointerEvent): void {
    const handle = (pressed.target as Element).closest<HTMLElement>('[data-handle]');
    if (!handle || pressed.button !== 0) return;
    end();
    const { pointerId } = pressed;
    handle.setPointerCapture(pointerId);
    let { clientY } = pressed;
    let lift = () => {};
    let drop = () => {};
    let frame = 0;

    const hold = setTimeout(() => {
      const elements = [...list.children] as HTMLElement[];
      const from = elements.findIndex((element) => element.contains(handle));
      const rows = elements.map(({ offsetTop: top, offsetHeight: height }) => ({ top, height }));
      const scroller = scrollerOf(list);
      const startY = clientY + (scroller?.scrollTop ?? 0);
      let to = from;
      elements[from]!.dataset.lifted = '';

      lift = () => {
        const by = clientY + (scroller?.scrollTop ?? 0) - startY;
        const place = placeWhileDragged(rows, from, by);
        to = place.to;
        for (const [index, element] of elements.entries()) {
          element.style.transition = index === from ? '' : 'transform 130ms';
          element.style.transform = `translateY(${index === from ? by : place.shifts[index]}px)`;
        }
      };
      const scroll = () => {
        frame = requestAnimationFrame(scroll);
        if (!scroller) return;
        const { top, bottom } = scroller.getBoundingClientRect();
        const step = clientY < top + EDGE ? -SCROLL_STEP : clientY > bottom - EDGE ? SCROLL_STEP : 0;
        const before = scroller.scrollTop;
        scroller.scrollTop += step;
        if (scroller.scrollTop !== before) lift();
      };
      drop = () => {
        // A row may have been taken away meanwhile, with another finger.
        if (to !== from && elements.length === list.children.length) onDrop(from, to);
      };
      const settle = end;
      end = () => {
        settle();
        delete elements[from]!.dataset.lifted;
        for (const { style } of elements) {
          style.transition = '';
          style.transform = '';
        }
      };
      lift();
      frame = requestAnimationFrame(scroll);
    }, HOLD_MS);

    const move = (moved: PointerEvent) => {
      if (moved.pointerId !== pointerId) return;
      clientY = moved.clientY;
      lift();
    };
    const release = (released: PointerEvent) => {
      if (released.pointerId !== pointerId) return;
      end();
      if (released.type === 'pointerup') drop();
    };
    handle.addEventListener('pointermove', move);
    handle.addEventListener('pointerup', release);
    handle.addEventListener('pointercancel', release);
    end = () => {
      end = () => {};
      clearTimeout(hold);
      cancelAnimationFrame(frame);
      handle.removeEventListener('pointermove', move);
      handle.removeEventListener('pointerup', release);
      handle.removeEventListener('pointercancel', release);
    };
  }

  list.addEventListener('pointerdown', start);
  return () => {
    end();
    list.removeEventListener('pointerdown', start);
  };
}
