/*
 * Keeps the listeners in one set and hands each event to those registered under its name, in the
 * order they were added.
 */
import { messageOf } from '../../platform/messageOf';
import type { TpeDriverEvents } from '../TpeDriverEvents';
import { TpeLogService } from '../TpeLogService';

type Name = keyof TpeDriverEvents;
type Listener = { readonly name: Name; readonly hear: (payload: never) => void };

/** Who hears what the terminal does. One who fails keeps nothing from the others. */
export class OpiEvents {
  readonly #listeners = new Set<Listener>();

  add<E extends Name>(name: E, hear: (payload: TpeDriverEvents[E]) => void): { remove(): void } {
    // A new object for each call: the same function added twice is heard twice, and each handle
    // removes only its own entry.
    const listener: Listener = { name, hear };
    this.#listeners.add(listener);
    return { remove: () => void this.#listeners.delete(listener) };
  }

  clear(): void {
    this.#listeners.clear();
  }

  emit<E extends Name>(name: E, payload: TpeDriverEvents[E]): void {
    // Goes through a copy, so a listener added or removed meanwhile doesn't change this round.
    for (const listener of [...this.#listeners]) {
      if (listener.name !== name) continue;
      try {
        listener.hear(payload as never);
      } catch (error) {
        TpeLogService.warn('NexiOPI:event', `Erreur callback ${name}: ${messageOf(error)}`);
      }
    }
  }
}
