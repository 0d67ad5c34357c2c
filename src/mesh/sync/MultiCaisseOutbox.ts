/*
 * Queues frames in memory and stores each under a numbered key, so that the order can be rebuilt
 * at the next start. init() loads what was stored, enqueue() adds at the end, and flush() sends
 * from the front until a frame is refused. The array decides what is sent; storage follows it
 * through one queue of writes and deletions, whose failures are logged instead of thrown. When the
 * queue grows long, events that a later copy of the same ticket covers are dropped before a
 * warning goes out.
 */
import { createQueue } from '../../platform/createQueue';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { nextTurn } from '../../platform/time/nextTurn';
import type { Suivi } from '../../tickets/copies/notes';
import { isMeshFrame, type SentFrame } from '../transport/MeshFrame';

const ITEM = '@quillora_multicaisse_outbox_v2_item_';
/** Once all events in one text. */
const FORMER = '@quillora_multicaisse_outbox_v1';
const READ_AT_ONCE = 200;
const SENT_AT_ONCE = 20;
const ALERT_FROM = 500;
const ALERT_EVERY = 100;
const WEEK_MS = 7 * 24 * 3_600_000;

type Item = { readonly key: string; readonly frame: SentFrame };

type Options = {
  readonly onOverflow?: (count: number) => void;
  readonly onPersistenceFailure?: (raison: 'lecture' | 'ecriture') => void;
};

/**
 * The bare prefix would give 0, as Number('') does; NaN lets init() filter it out.
 */
const numberOf = (key: string) => Number(key.slice(ITEM.length) || Number.NaN);

/** Who was away for so long asks for each sale that it lacks, but not for what was corrected on those that it has. */
function isAskedFor({ data, timestamp }: SentFrame): boolean {
  const { termine, suivi } = (data ?? {}) as { termine?: unknown; suivi?: Suivi };
  const isCorrected = suivi?.cancellations || suivi?.payments;
  // With an undefined timestamp the age is NaN, the comparison false, and the event stays.
  return termine === 1 && !isCorrected && Date.now() - Number(timestamp) > WEEK_MS;
}

/** Changes that no other register has heard of yet, in the order in which they were made. They outlive a restart. */
export class MultiCaisseOutbox {
  readonly #options: Options;
  #items: Item[] = [];
  #nextNumber = 0;
  #isSending = false;
  /** Writes and deletions go one after the other. */
  readonly #inTurn = createQueue();

  constructor(options: Options = {}) {
    this.#options = options;
  }

  get size(): number {
    return this.#items.length;
  }

  async init(): Promise<void> {
    try {
      const keys = (await platform.keyValue.keys(ITEM)).filter((key) => Number.isFinite(numberOf(key)));
      // As text, 10 would come before 9.
      keys.sort((a, b) => numberOf(a) - numberOf(b));
      // Keys 2 to 5 give 6. The maximum keeps the counter from going back when enqueue() ran
      // during the read.
      this.#nextNumber = Math.max(this.#nextNumber, keys.length > 0 ? numberOf(keys.at(-1)!) + 1 : 0);
      const stored = await this.#load(keys);
      const former = await this.#takeOverFormer();
      // What was queued while the rest was being read is younger.
      this.#items = this.#dropOutdated([...stored, ...former, ...this.#items]);
    } catch (error) {
      console.error(
        '[MultiCaisse] File hors-ligne illisible, redemarrage a vide (evenements potentiellement perdus) :',
        messageOf(error),
      );
      // Above every number that an unreadable item may have.
      this.#nextNumber = Math.max(this.#nextNumber, Date.now());
      this.#options.onPersistenceFailure?.('lecture');
    }
  }

  /**
   * The frame is queued before it is stored, so flush() can send it at once, even if the write
   * fails. The promise resolves after the attempt.
   */
  async enqueue(frame: SentFrame): Promise<void> {
    const key = `${ITEM}${this.#nextNumber++}`;
    this.#items.push({ key, frame });
    await this.#store(key, frame);
    if (!this.#isAlarming()) return;
    this.#items = this.#dropOutdated(this.#items);
    // Outdated events may have made up the excess, so the size is checked again before the
    // warning.
    if (!this.#isAlarming()) return;
    const { size } = this;
    console.error(`[MultiCaisse] File hors-ligne : ${size} evenement(s) en attente d'envoi`);
    this.#options.onOverflow?.(size);
  }

  /** Sends from the oldest on for as long as `send` takes them. */
  async flush(send: (frame: SentFrame) => boolean): Promise<void> {
    if (this.#isSending) return;
    this.#isSending = true;
    try {
      while (this.#items.length > 0) {
        const sent: string[] = [];
        // A frame leaves the queue only once `send` has taken it. Of 45 frames 20, 20 and 5 go;
        // fewer than 20 in a round means that the queue is empty or a frame was refused.
        while (sent.length < SENT_AT_ONCE && this.#items[0] && send(this.#items[0].frame))
          sent.push(this.#items.shift()!.key);
        this.#delete(sent);
        if (sent.length < SENT_AT_ONCE) return;
        await nextTurn();
      }
    } finally {
      this.#isSending = false;
    }
  }

  /** Empties the queue, and also what is stored of it but was never loaded. */
  async vider(): Promise<void> {
    this.#items = [];
    await this.#inTurn(async () => {
      try {
        const stored = await platform.keyValue.keys(ITEM);
        // Events queued since the call have their key in the array before they are stored, so they
        // are spared here.
        const queuedSince = new Set(this.#items.map(({ key }) => key));
        await platform.keyValue.remove(FORMER, ...stored.filter((key) => !queuedSince.has(key)));
      } catch (error) {
        console.error("[MultiCaisse] Erreur suppression d'evenements hors-ligne livres :", messageOf(error));
      }
    });
  }

  #isAlarming(): boolean {
    return this.size >= ALERT_FROM && this.size % ALERT_EVERY === 0;
  }

  async #load(keys: readonly string[]): Promise<Item[]> {
    const items: Item[] = [];
    for (let at = 0; at < keys.length; at += READ_AT_ONCE) {
      const piece = keys.slice(at, at + READ_AT_ONCE);
      const values = await platform.keyValue.getMany(piece);
      for (const key of piece) {
        const text = values[key];
        if (!text) continue;
        try {
          const frame: SentFrame = JSON.parse(text);
          if (!isMeshFrame(frame)) throw new Error('pas une trame');
          items.push({ key, frame });
        } catch (error) {
          console.error(
            `[MultiCaisse] Entree hors-ligne illisible ecartee (${key}), evenement potentiellement perdu :`,
            messageOf(error),
          );
          this.#options.onPersistenceFailure?.('lecture');
        }
      }
    }
    return items;
  }

  /**
   * Runs after init() has set the counter, so the old events are numbered behind the stored ones.
   */
  async #takeOverFormer(): Promise<Item[]> {
    const text = await platform.keyValue.get(FORMER);
    if (!text) return [];
    const items: Item[] = [];
    try {
      const frames: SentFrame[] = JSON.parse(text);
      for (const frame of Array.isArray(frames) ? frames : []) {
        if (!isMeshFrame(frame)) continue;
        const key = `${ITEM}${this.#nextNumber++}`;
        items.push({ key, frame });
        await platform.keyValue.set(key, JSON.stringify(frame));
      }
    } catch (error) {
      console.error(
        '[MultiCaisse] Ancienne file hors-ligne (v1) illisible, migration abandonnee (evenements potentiellement perdus) :',
        messageOf(error),
      );
      this.#options.onPersistenceFailure?.('lecture');
    }
    // Comes last, so that a stop during the writes leaves the old text for the next start.
    await platform.keyValue.remove(FORMER);
    return items;
  }

  /** A ticket's last whole copy says all that the events before it said; a register alone would queue for ever. */
  #dropOutdated(items: readonly Item[]): Item[] {
    const told = new Set<unknown>();
    const outdated: string[] = [];
    // From newest to oldest, so that `told` holds the tickets of which a later copy exists.
    const kept = items.toReversed().filter(({ key, frame }) => {
      const { eventType, data } = frame as { eventType?: unknown; data?: { id?: unknown } };
      const id = data?.id;
      const isOutdated = told.has(id) || isAskedFor(frame);
      // Noted after the check, so that the newest copy itself stays. A TICKET_CANCELLED adds
      // nothing here: the last copy before it is still needed.
      if (id && /_(CREATED|UPDATED|DELETED)$/.test(String(eventType))) told.add(id);
      if (isOutdated) outdated.push(key);
      return !isOutdated;
    });
    // Without this the dropped events would come back from storage at the next start.
    this.#delete(outdated);
    return kept.reverse();
  }

  async #store(key: string, frame: SentFrame): Promise<void> {
    await this.#inTurn(async () => {
      try {
        await platform.keyValue.set(key, JSON.stringify(frame));
      } catch (error) {
        console.error(
          "[MultiCaisse] Erreur sauvegarde d'un evenement hors-ligne (vente potentiellement non protegee) :",
          messageOf(error),
        );
        this.#options.onPersistenceFailure?.('ecriture');
      }
    });
  }

  /**
   * Goes through the same queue as the writes: an event sent while its write is pending is stored
   * first and then removed, and doesn't stay behind.
   */
  #delete(keys: readonly string[]): void {
    if (keys.length === 0) return;
    void this.#inTurn(async () => {
      try {
        await platform.keyValue.remove(...keys);
      } catch (error) {
        console.error("[MultiCaisse] Erreur suppression d'evenements hors-ligne livres :", messageOf(error));
      }
    });
  }
}
