import type { CardReader } from '../CardReader';

/** A card reader on which a test lays the cards. */
export class ScriptedCardReader implements CardReader {
  isSwitchedOn = true;
  readonly #listeners = new Map<(id: Uint8Array) => void, string | null>();

  /** Whether anybody would notice a card. */
  get isHeard(): boolean {
    return this.#listeners.size > 0;
  }

  /** What the machine asks its user to do. */
  get prompt(): string | undefined {
    return [...this.#listeners.values()].find((prompt) => prompt !== null) ?? undefined;
  }

  /** A card without bytes is one without an id. */
  lay(...id: number[]): void {
    for (const onCard of [...this.#listeners.keys()]) onCard(Uint8Array.from(id));
  }

  listen(prompt: string | null, onCard: (id: Uint8Array) => void): () => void {
    this.#listeners.set(onCard, prompt);
    return () => this.#listeners.delete(onCard);
  }
}
