import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';

type CardHandler = (cardId: string) => void;

/** A card that was read on demand may still lie there for a moment: it isn't meant for whoever listens. */
const TAKEN_AWAY_MS = 500;

/** The operators' cards. One screen at a time listens; a read on demand goes before it. Nothing here throws. */
class NfcServiceClass {
  #handler: CardHandler | null = null;
  /** The way to end the listening; null without a reader. */
  #listening: Promise<(() => void) | null> | null = null;
  /** Who listened when a read on demand began, unless that screen has gone or another one listens. */
  #suspended: CardHandler | null = null;
  /** Of the last read on demand. */
  #readSignal: AbortSignal | null = null;

  /** Whether the machine has a reader. */
  async init(): Promise<boolean> {
    try {
      return await platform.nfc.isPresent();
    } catch (error) {
      console.warn('📡 Erreur initialisation NFC:', messageOf(error));
      return false;
    }
  }

  /** Whether cards can be read now. */
  async isAvailable(): Promise<boolean> {
    try {
      if (!(await platform.nfc.isPresent())) return false;
      return platform.os !== 'android' || (await platform.nfc.isSwitchedOn());
    } catch {
      return false;
    }
  }

  /** Takes the place of whoever listened before. False when cards can't be read. */
  async startListening(handler: CardHandler): Promise<boolean> {
    this.#suspended = null;
    this.#handler = handler;
    this.#listening ??= this.#open();
    const listening = this.#listening;
    const isOpen = (await listening) !== null;
    if (!isOpen && this.#listening === listening) this.#listening = null;
    return isOpen;
  }

  async stopListening(): Promise<void> {
    const listening = this.#listening;
    this.#suspended = null;
    this.#listening = null;
    this.#handler = null;
    const end = await listening;
    end?.();
  }

  /** The id of the next card; null when the signal ends the read, or when it fails. */
  async readTagOnce(prompt?: string, signal = new AbortController().signal): Promise<string | null> {
    const suspended = this.#handler ?? this.#suspended;
    const isSilent = this.stopListening();
    this.#suspended = suspended;
    this.#readSignal = signal;
    try {
      await isSilent;
      if (!(await this.init())) return null;
      const { id } = await platform.nfc.readTag(prompt ?? i18n.t('services.nfc.approachCard'), signal);
      return id;
    } catch (error) {
      if (!signal.aborted) console.warn('📡 Erreur lecture NFC:', messageOf(error));
      return null;
    } finally {
      if (signal.aborted) this.#resumeAfter(signal);
      else setTimeout(() => this.#resumeAfter(signal), TAKEN_AWAY_MS);
    }
  }

  /** A read that has begun since will do it. */
  #resumeAfter(read: AbortSignal): void {
    if (this.#suspended && this.#readSignal === read) void this.startListening(this.#suspended);
  }

  async #open(): Promise<(() => void) | null> {
    if (!(await this.init())) return null;
    try {
      return await platform.nfc.listen(({ id }) => {
        if (id) this.#handler?.(id);
      });
    } catch (error) {
      console.warn('📡 Erreur démarrage écoute NFC:', messageOf(error));
      return null;
    }
  }
}

export const NfcService = new NfcServiceClass();
