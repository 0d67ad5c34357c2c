import type { PlayedRegister } from './PlayedRegister';
import { ordered } from './taps';

type Dishes = ReadonlyMap<string, number>;

/** A guest at each table, who knows what was ordered, and that no dish is paid twice. */
export class CountedDishes {
  /** How much of each dish has to be on bills, cancelled or not, if nobody did the same twice. */
  readonly #least = new Map<string, number>();

  /** What an operator has done at a register, by what was on its bills before and is now. */
  see(before: Dishes, now: Dishes): void {
    for (const name of new Set([...before.keys(), ...now.keys()])) {
      const more = (now.get(name) ?? 0) - (before.get(name) ?? 0);
      this.#least.set(name, (this.#least.get(name) ?? 0) + more);
    }
  }

  /** Once a register knows all. */
  faults(at: PlayedRegister): string[] {
    const [due, billed, onBills] = [at.billed(at.open), at.billed(), at.billed(at.bills)];
    const told = new Set(at.own.soldTwice().flatMap(({ numeros }) => numeros));
    const soldTwice = at.sales.filter(({ numero }) => told.has(numero)).map((sale) => at.billed([sale]));
    /** What one table has paid twice pays for no other one. */
    function paidAgain(name: string): number {
      const paid = soldTwice.map((dishes) => dishes.get(name) ?? 0);
      return paid.reduce((sum, each) => sum + each, 0) - Math.max(0, ...paid);
    }
    return [...ordered].flatMap(([name, most]) => {
      const [open, live, all] = [due, billed, onBills].map((dishes) => dishes.get(name) ?? 0) as [
        number,
        number,
        number,
      ];
      const least = this.#least.get(name) ?? 0;
      if (all < least - 0.01) return [`${name}: ${least} were ordered, ${all} are on bills`];
      // A sale that was opened again is an order once more.
      if (live === all && open > 0.01 && live > most + paidAgain(name) + 0.01)
        return [`${name}: ${open} are due, though ${live - open} of ${most} were paid`];
      return [];
    });
  }
}
