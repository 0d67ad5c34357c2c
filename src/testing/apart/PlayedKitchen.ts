import type { Slip } from '../../printing/slips/makeSlips';
import type { Wish } from '../../printing/slips/ProductionItem';

/** A cook who does what the slips say, and nothing else. Dishes go by the name of their option. */
export class PlayedKitchen {
  readonly made = new Map<string, number>();
  /** What each station has on paper and not made yet. Below zero it was called where nobody had heard of it. */
  readonly waiting = new Map<string, number>();

  read(slips: readonly Slip[]): void {
    for (const { contexte } of slips) {
      const { head, wishes } = contexte.source!;
      const station = `${contexte.centreId} `;
      if (contexte.suite !== undefined) this.#hear(station, wishes);
      else
        for (const wish of wishes)
          this.#take(station, wish, Boolean(head.hasCourses) && (wish.niveauSuite ?? 0) > 0);
    }
  }

  /** A course is called: what waits in it is made. */
  #hear(station: string, called: readonly Wish[]): void {
    for (const { annonce = [] } of called)
      for (const { key, quantity } of annonce) this.#make(station, key, quantity);
  }

  #take(station: string, { annonce = [] }: Wish, waits: boolean): void {
    for (const { key, quantity, noteBefore, courseBefore } of annonce) {
      const isNew = noteBefore === undefined;
      if (isNew && !waits) this.#add(this.made, key, quantity);
      else if (isNew) this.#add(this.waiting, key, quantity, station);
      else if (courseBefore) this.#make(station, key, waits ? -quantity : quantity);
    }
  }

  /** What waited is made, or what was being made waits. */
  #make(station: string, key: string, quantity: number): void {
    this.#add(this.waiting, key, -quantity, station);
    this.#add(this.made, key, quantity);
  }

  #add(dishes: Map<string, number>, key: string, quantity: number, station = ''): void {
    const [, name] = /_sous_(.*)_1$/.exec(key) ?? [];
    if (name) dishes.set(station + name, (dishes.get(station + name) ?? 0) + quantity);
  }
}
