import type { Slip } from '../../printing/slips/makeSlips';
import type { Wish } from '../../printing/slips/ProductionItem';

/** A cook who does what the slips say, and nothing else. Dishes go by the name of their option. */
export class PlayedKitchen {
  readonly made = new Map<string, number>();
  /** What each centre has on paper and not made yet. Below zero it was called where nobody had heard of it. */
  readonly waiting = new Map<string, number>();

  read(slips: readonly Slip[]): void {
    for (const { contexte } of slips) {
      const { head, wishes } = contexte.source!;
      const centre = `${contexte.centreId} `;
      if (contexte.suite !== undefined) this.#hear(centre, wishes);
      else
        for (const wish of wishes)
          this.#take(centre, wish, Boolean(head.hasCourses) && (wish.niveauSuite ?? 0) > 0);
    }
  }

  /** A course is called: what waits in it is made. */
  #hear(centre: string, called: readonly Wish[]): void {
    for (const { annonce = [] } of called)
      for (const { key, quantity } of annonce) this.#make(centre, key, quantity);
  }

  #take(centre: string, { annonce = [] }: Wish, waits: boolean): void {
    for (const { key, quantity, noteBefore, courseBefore } of annonce) {
      const isNew = noteBefore === undefined;
      if (isNew && !waits) this.#add(this.made, key, quantity);
      else if (isNew) this.#add(this.waiting, key, quantity, centre);
      else if (courseBefore) this.#make(centre, key, waits ? -quantity : quantity);
    }
  }

  /** What waited is made, or what was being made waits. */
  #make(centre: string, key: string, quantity: number): void {
    this.#add(this.waiting, key, -quantity, centre);
    this.#add(this.made, key, quantity);
  }

  #add(dishes: Map<string, number>, key: string, quantity: number, centre = ''): void {
    const [, name] = /_sous_(.*)_1$/.exec(key) ?? [];
    if (name) dishes.set(centre + name, (dishes.get(centre + name) ?? 0) + quantity);
  }
}
