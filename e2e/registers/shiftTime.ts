/**
 * Gives this process a clock of its own, so many minutes beside the machine's, and timers that run so many times as fast:
 * what registers wait for on purpose would make a long day of a short proof. Imported before anything else.
 */
const minutes = Number(process.env.CLOCK_MINUTES ?? 0);
const speed = Number(process.env.TIMER_SPEED ?? 1);

const RealDate = Date;
const now = () => RealDate.now() + minutes * 60_000;
globalThis.Date = new Proxy(RealDate, {
  construct: (_target, values, self) =>
    Reflect.construct(RealDate, values.length > 0 ? values : [now()], self),
  get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
});

const { setTimeout: later, setInterval: again } = globalThis;
type Timer = (work: () => void, ms?: number, ...values: unknown[]) => unknown;
const faster =
  (timer: Timer): Timer =>
  (work, ms = 0, ...values) =>
    timer(work, ms / speed, ...values);
Object.assign(globalThis, { setTimeout: faster(later as Timer), setInterval: faster(again as Timer) });
