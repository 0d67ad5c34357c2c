import { placeWhileDragged } from './placeWhileDragged';

/** So long a finger rests on a handle before its row comes along, or on the row itself, which may also be tapped. */
const HOLD_MS = 120;
const HOLD_ROW_MS = 200;
/** A row that was dragged further than this wasn't tapped. */
const TAP_SLOP = 8;
/** This near to an edge the list scrolls along, by so much a frame. */
const EDGE = 48;
const SCROLL_STEP = 8;

function scrollerOf(element: HTMLElement): HTMLElement | null {
  for (let around = element.parentElement; around; around = around.parentElement)
    if (/auto|scroll/.test(getComputedStyle(around).overflowY)) return around;
  return null;
}

/**
 * Lets a finger drag the children of `list` by whatever in them is marked as `data-handle`, or, marked as
 * `data-handle="row"` themselves, by any place on them: there a finger also scrolls and taps. Only their styles follow
 * the finger; nothing is drawn anew before `onDrop`. The lifted child is marked as `data-lifted`. Returns the function
 * that ends it.
 */
export function dragRows(list: HTMLElement, onDrop: (from: number, to: number) => void): () => void {
  let end = () => {};
  let isLifted = false;
  let wasDragged = false;

  function start(pressed: PointerEvent): void {
    const handle = (pressed.target as Element).closest<HTMLElement>('[data-handle]');
    if (!handle || pressed.button !== 0) return;
    end();
    wasDragged = false;
    const { pointerId } = pressed;
    const isRow = handle.dataset.handle === 'row';
    // Captured, a press on a button in the row would become one on the row.
    if (!isRow) handle.setPointerCapture(pointerId);
    let { clientY } = pressed;
    let lift = () => {};
    let drop = () => {};
    let frame = 0;

    const hold = setTimeout(
      () => {
        const elements = [...list.children] as HTMLElement[];
        const from = elements.findIndex((element) => element.contains(handle));
        const rows = elements.map(({ offsetTop: top, offsetHeight: height }) => ({ top, height }));
        const scroller = scrollerOf(list);
        const startY = clientY + (scroller?.scrollTop ?? 0);
        let to = from;
        elements[from]!.dataset.lifted = '';
        isLifted = true;

        lift = () => {
          const by = clientY + (scroller?.scrollTop ?? 0) - startY;
          wasDragged ||= Math.abs(by) > TAP_SLOP;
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
          isLifted = false;
          delete elements[from]!.dataset.lifted;
          for (const { style } of elements) {
            style.transition = '';
            style.transform = '';
          }
        };
        lift();
        frame = requestAnimationFrame(scroll);
      },
      isRow ? HOLD_ROW_MS : HOLD_MS,
    );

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
    document.addEventListener('pointermove', move);
    document.addEventListener('pointerup', release);
    document.addEventListener('pointercancel', release);
    end = () => {
      end = () => {};
      clearTimeout(hold);
      cancelAnimationFrame(frame);
      document.removeEventListener('pointermove', move);
      document.removeEventListener('pointerup', release);
      document.removeEventListener('pointercancel', release);
    };
  }

  const keepFromScrolling = (event: TouchEvent) => {
    if (isLifted) event.preventDefault();
  };
  const dropClick = (event: MouseEvent) => {
    if (wasDragged) event.stopPropagation();
    wasDragged = false;
  };
  list.addEventListener('pointerdown', start);
  list.addEventListener('touchmove', keepFromScrolling, { passive: false });
  list.addEventListener('click', dropClick, true);
  return () => {
    end();
    list.removeEventListener('pointerdown', start);
    list.removeEventListener('touchmove', keepFromScrolling);
    list.removeEventListener('click', dropClick, true);
  };
}
