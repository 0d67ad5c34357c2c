type Fiber = {
  readonly type: unknown;
  readonly flags: number;
  readonly child: Fiber | null;
  readonly sibling: Fiber | null;
  readonly alternate: Fiber | null;
};

const PERFORMED_WORK = 1;
/** Null while nobody asks. */
let names: string[] | null = null;

/** Undefined for what isn't the register's own: only its elements are compiled to say where they stand. */
function nameOf(type: unknown): string | undefined {
  if (typeof type === 'function') return /\bjsxDEV\b/.test(String(type)) ? type.name : undefined;
  const { type: memoized, render } = (type ?? {}) as { type?: unknown; render?: unknown };
  return (render ?? memoized) ? nameOf(render ?? memoized) : undefined;
}

/** What wasn't drawn keeps its children, or copies of them. */
function visit(fiber: Fiber): void {
  const name = nameOf(fiber.type);
  if (name && (fiber.alternate === null || fiber.flags & PERFORMED_WORK)) names?.push(name);
  if (fiber.child === fiber.alternate?.child) return;
  for (let child = fiber.child; child; child = child.sibling) visit(child);
}

// React tells the browser's developer tools of each drawing; it looks for them as it is loaded.
Object.assign(globalThis, {
  __REACT_DEVTOOLS_GLOBAL_HOOK__: {
    supportsFiber: true,
    inject: () => 1,
    onCommitFiberRoot: (_: number, root: { current: Fiber }) => names && visit(root.current),
    onCommitFiberUnmount() {},
    onPostCommitFiberRoot() {},
  },
});

/** The names of the register's own components that were drawn while this ran. Each test file loads this before React. */
export function drawnComponents(work: () => void): string[] {
  const drawn: string[] = [];
  names = drawn;
  try {
    work();
  } finally {
    names = null;
  }
  return drawn;
}
