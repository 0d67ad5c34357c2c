import { isOn } from '../../data/settings/isOn';
import { meaningOf, type TextSettingKey } from '../../data/settings/meaningOf';
import { readSetting } from '../../data/settings/readSetting';
import { platform } from '../../platform/platform';
import { isValidToken } from './isValidToken';
import { parseBadgePayload } from './parseBadgePayload';

type BadgeHandlers = { readonly onBadge?: (badgeId: string) => void; readonly onRemoved?: () => void };
type PendingRead = {
  readonly answer: Promise<string | null>;
  readonly end: (badgeId: string | null) => void;
};

function tokenOf(cle: TextSettingKey): string {
  const token = readSetting(cle).toUpperCase();
  return isValidToken(token) ? token : meaningOf(cle, null);
}

/** The operators' badges. One screen at a time listens; a read on demand goes before it. */
class DallasBadgeServiceClass {
  readonly DEFAULT_PREFIX = meaningOf('dallas_badge_prefix', null);
  readonly DEFAULT_OFF_TOKEN = meaningOf('dallas_badge_off_token', null);
  readonly isValidToken = isValidToken;
  readonly parseBadgePayload = parseBadgePayload;

  #handlers: BadgeHandlers | null = null;
  #read: PendingRead | null = null;
  /** The badge on the reader was read on demand: taking it away concerns nobody who listens. */
  #isReadBadgeThere = false;
  #isConnected = false;
  #isEnabled = false;
  #prefix = this.DEFAULT_PREFIX;
  #offToken = this.DEFAULT_OFF_TOKEN;

  /** Reads the reader's settings; answers whether it is switched on. */
  reloadConfig(): boolean {
    this.#isEnabled = isOn('dallas_badge_enabled');
    this.#prefix = tokenOf('dallas_badge_prefix');
    this.#offToken = tokenOf('dallas_badge_off_token');
    return this.#isEnabled;
  }

  /** Arms the reader as the settings now say, or disarms it; true when it is armed. */
  async init(): Promise<boolean> {
    if (platform.os !== 'android') return false;
    this.reloadConfig();
    if (!this.#isConnected) platform.badgeReader.onFrame((payload) => this.#dispatch(payload));
    this.#isConnected = true;
    try {
      return await platform.badgeReader.setEnabled(this.#isEnabled, this.#prefix);
    } catch (error) {
      console.warn('[DallasBadge] Armement impossible:', error);
      return false;
    }
  }

  isAvailable(): boolean {
    return platform.os === 'android' && this.#isEnabled;
  }

  /** Takes the place of whoever listened before. */
  startListening(handlers: BadgeHandlers | null = null): void {
    this.#handlers = handlers;
  }

  stopListening(): void {
    this.#handlers = null;
  }

  /**
   * The id of the next badge; null when none comes in time or the signal ends the read. A second call meanwhile
   * gets the same answer. Whoever listens hears nothing until then.
   */
  readOnce(timeoutMs = 20_000, signal?: AbortSignal): Promise<string | null> {
    if (signal?.aborted) return Promise.resolve(null);
    const read = this.#read ?? this.#startRead(timeoutMs);
    const { end } = read;
    signal?.addEventListener('abort', () => end(null), { once: true });
    return read.answer;
  }

  #startRead(timeoutMs: number): PendingRead {
    let end: PendingRead['end'] = () => {};
    const answer = new Promise<string | null>((resolve) => {
      const timer = setTimeout(() => end(null), timeoutMs);
      end = (badgeId) => {
        clearTimeout(timer);
        if (this.#read?.end === end) this.#read = null;
        resolve(badgeId);
      };
    });
    this.#read = { answer, end };
    return this.#read;
  }

  #dispatch(payload: string): void {
    const parsed = parseBadgePayload(payload, this.#offToken);
    if (parsed.type === 'invalid') return;
    const handlers = this.#read || this.#isReadBadgeThere ? null : this.#handlers;
    if (parsed.type === 'removed') {
      this.#isReadBadgeThere = false;
      handlers?.onRemoved?.();
    } else if (this.#read) {
      this.#isReadBadgeThere = true;
      this.#read.end(parsed.id);
    } else {
      this.#isReadBadgeThere = false;
      this.#handlers?.onBadge?.(parsed.id);
    }
  }
}

export const DallasBadgeService = new DallasBadgeServiceClass();
