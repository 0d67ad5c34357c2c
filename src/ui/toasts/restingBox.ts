/** Where an element of the page lies once it has arrived: a dialog is measured while it still rises. */
export function restingBox(element: HTMLElement) {
  let top = 0;
  let left = 0;
  for (let at: Element | null = element; at instanceof HTMLElement; at = at.offsetParent) {
    top += at.offsetTop;
    left += at.offsetLeft;
  }
  return { top, left, right: left + element.offsetWidth, bottom: top + element.offsetHeight };
}
