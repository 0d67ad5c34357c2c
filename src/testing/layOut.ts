const observed = new Map<Element, () => void>();

/**
 * The test browser lays nothing out: from now on every element that asks for its size is told this one, and those that
 * asked before hear of it.
 */
export function layOut(width: number, height: number): void {
  Object.defineProperties(HTMLElement.prototype, {
    offsetWidth: { value: width, configurable: true },
    offsetHeight: { value: height, configurable: true },
  });
  window.ResizeObserver = class {
    readonly #tell: ResizeObserverCallback;
    constructor(tell: ResizeObserverCallback) {
      this.#tell = tell;
    }
    observe(target: Element): void {
      const tell = () => this.#tell([{ target } as ResizeObserverEntry], this);
      observed.set(target, tell);
      tell();
    }
    unobserve(target: Element): void {
      observed.delete(target);
    }
    disconnect(): void {}
  };
  for (const tell of observed.values()) tell();
}
