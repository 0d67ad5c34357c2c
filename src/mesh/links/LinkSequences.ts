import { RealmService } from '../../data/RealmService';
import { messageOf } from '../../platform/messageOf';
import type { MultiCaisseLink } from '../transport/MultiCaisseLink';

type Sequence = {
  last: Promise<void>;
  /** A lot of sales couldn't be stored: the next one would leave a gap. */
  hasFailed: boolean;
};

/** What comes on a link is stored piece by piece, in the order in which it came. */
export class LinkSequences {
  readonly #sequences = new WeakMap<MultiCaisseLink, Sequence>();

  /** A link that stands again begins anew. */
  restart(link: MultiCaisseLink): void {
    this.#sequences.delete(link);
  }

  add(link: MultiCaisseLink, task: (sequence: Sequence) => unknown): void {
    const sequence = this.#sequences.get(link) ?? { last: Promise.resolve(), hasFailed: false };
    this.#sequences.set(link, sequence);
    sequence.last = sequence.last
      .then(async () => {
        await RealmService.whenRebuilt();
        await task(sequence);
      })
      .catch((error) =>
        console.error('[MultiCaisse] Erreur dans la file de sequencement de ce lien:', messageOf(error)),
      );
  }

  /** `store` answers false when nothing could be stored; the lots behind it then wait for the next handshake. */
  addLot(link: MultiCaisseLink, store: () => Promise<boolean>): void {
    this.add(link, async (sequence) => {
      if (sequence.hasFailed)
        console.warn(
          '[MultiCaisse] Trame TICKETS ignoree : une trame precedente de ce lien a deja echoue, en attente de la prochaine poignee de main',
        );
      else if (!(await store())) sequence.hasFailed = true;
    });
  }
}
