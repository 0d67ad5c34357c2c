import type { Slip } from '../../printing/slips/makeSlips';
import type { Wish } from '../../printing/slips/ProductionItem';

/** A cook who does what the slips say, and nothing else. Dishes go by the name of their option. */
export class PlayedKitchen {
  readonly made = new Map<string, number>();
  readonly #waiting = new Map<string, number>();

  read(slips: readonly Slip[]): void {
    for (const { contexte } of slips) {
      const { head, wishes } = contexte.source!;
      if (contexte.suite !== undefined) this.#hear(wishes);
      else
        for (const wish of wishes) this.#take(wish, Boolean(head.hasCourses) && (wish.niveauSuite ?? 0) > 0);
    }
  }

  /** A course is called: what waits in it is made. */
  #hear(called: readonly Wish[]): void {
    for (const { annonce = [] } of called)
      for (const { key, quantity } of annonce) {
        this.#add(this.#waiting, key, -quantity);
        this.#add(this.made, key, quantity);
      }
  }

  #take({ annonce = [] }: Wish, waits: boolean): void {
    for (const { key, quantity, noteBefore, courseBefore } of annonce) {
      if (noteBefore === undefined) this.#add(waits ? this.#waiting : this.made, key, quantity);
      else if (courseBefore) {
        this.#add(waits ? this.#waiting : this.made, key, quantity);
        this.#add(waits ? this.made : this.#waiting, key, -quantity);
      }
    }
  }

  #add(dishes: Map<string, number>, key: string, quantity: number): void {
    const [, name] = /_sous_(.*)_1$/.exec(key) ?? [];
    if (name) dishes.set(name, (dishes.get(name) ?? 0) + quantity);
  }
}
