import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { isSameSecret } from '../../mesh/transport/isSameSecret';
import type { DisplayedContent } from '../../platform/CustomerDisplay';
import { isObject } from '../../platform/isObject';

export const CUSTOMER_DISPLAY_PROTOCOL_VERSION = 1;
/** The display listens here unless it announces another port. */
export const CUSTOMER_DISPLAY_TCP_PORT = 8302;
export const PING_INTERVAL_MS = 5000;
export const SILENCE_TIMEOUT_MS = 15_000;
export const SCREEN_THROTTLE_MS = 100;
/** Whoever has connected must have proved itself by then. */
export const HELLO_TIMEOUT_MS = 5000;
/** After this long without its register, a display says so. */
export const INTROUVABLE_APRES_MS = 15_000;

const RECONNECT_DELAYS_MS = [1000, 2000, 5000, 10_000];
const MAX_ITEMS = 200;
/** Alike on every register and display. */
const REGISTER_LABEL = 'caisse';
const DISPLAY_LABEL = 'afficheur';
const SEPARATOR = '|';

/** The register's link to its display. */
export type CustomerDisplayLink = { readonly displayDeviceId: string; readonly linkKey: string };

/** The display's link to its register. */
export type CustomerDisplayReceiverLink = {
  readonly caisseDeviceId: string;
  readonly linkKey: string;
  readonly caisseName: string | null;
};

type Fields = Readonly<Record<string, unknown>>;
/** What came from the other side; nothing but its being an object is sure. */
export type DisplayMessage = Fields | null | undefined;

/** Whatever comes from outside, as an object. */
export const fieldsOf = (value: unknown): Fields => (isObject(value) ? value : {});

export function textField(value: unknown): string | null {
  return (typeof value === 'string' && value.trim()) || null;
}

function numberField(value: unknown): number {
  const number = Number(value);
  return Number.isFinite(number) ? number : 0;
}

export function sanitizeContent(content: unknown): DisplayedContent {
  const { items, ...given } = fieldsOf(content);
  return {
    items: (Array.isArray(items) ? items : []).slice(0, MAX_ITEMS).map((item) => {
      const { libelle, name, quantity, total } = fieldsOf(item);
      return {
        libelle: textField(libelle) ?? textField(name) ?? '',
        quantity: numberField(quantity) || 1,
        total: numberField(total),
      };
    }),
    total: numberField(given.total),
    amountPaid: numberField(given.amountPaid),
    change: numberField(given.change),
    amountDue: numberField(given.amountDue),
    highlightAmountDue: given.highlightAmountDue === true,
    welcomeMessage: textField(given.welcomeMessage),
    welcomeSub: textField(given.welcomeSub),
  };
}

/** Null when the back office has given the register no display. */
export function linkFromCaisseValues(values: unknown): CustomerDisplayLink | null {
  const given = fieldsOf(values);
  const displayDeviceId = textField(given.customer_display_device_id);
  const linkKey = textField(given.customer_display_link_key);
  return displayDeviceId && linkKey ? { displayDeviceId, linkKey } : null;
}

/** Null when the back office has given the display no register. */
export function linkFromDisplayValues(values: unknown): CustomerDisplayReceiverLink | null {
  const given = fieldsOf(values);
  const caisseDeviceId = textField(given.customer_display_caisse_device_id);
  const linkKey = textField(given.customer_display_link_key);
  const caisseName = textField(given.customer_display_caisse_name);
  return caisseDeviceId && linkKey ? { caisseDeviceId, linkKey, caisseName } : null;
}

/** Two of one kind; their members always stand in the same order. */
export function sameLink(a: object | null, b: object | null): boolean {
  return JSON.stringify(a ?? null) === JSON.stringify(b ?? null);
}

export const createNonce = (): string => bytesToHex(randomBytes(16));

export function computeProof(linkKey: unknown, message: unknown): string {
  return bytesToHex(hmac(sha256, utf8ToBytes(String(linkKey)), utf8ToBytes(String(message))));
}

const registerProof = (linkKey: string, caisseDeviceId: string | null, challengeNonce: string) =>
  computeProof(linkKey, [REGISTER_LABEL, caisseDeviceId, challengeNonce].join(SEPARATOR));

const displayProof = (linkKey: string, nonce: unknown) =>
  computeProof(linkKey, [DISPLAY_LABEL, nonce].join(SEPARATOR));

export const buildChallenge = (nonce: string) => ({ type: 'CHALLENGE', nonce });

type Hello = {
  readonly caisseDeviceId: string | null;
  readonly linkKey: string;
  readonly challengeNonce: string;
  /** The register's own, for this connection. */
  readonly nonce: string;
  readonly welcomeMessage?: unknown;
  readonly welcomeSub?: unknown;
  readonly currencySymbol?: unknown;
};

export const buildHello = ({ caisseDeviceId, linkKey, challengeNonce, nonce, ...texts }: Hello) => ({
  type: 'HELLO',
  protocolVersion: CUSTOMER_DISPLAY_PROTOCOL_VERSION,
  caisseDeviceId,
  nonce,
  proof: registerProof(linkKey, caisseDeviceId, challengeNonce),
  welcomeMessage: textField(texts.welcomeMessage),
  welcomeSub: textField(texts.welcomeSub),
  currencySymbol: textField(texts.currencySymbol),
});

export const buildHelloOk = (linkKey: string, nonce: unknown) => ({
  type: 'HELLO_OK',
  proof: displayProof(linkKey, nonce),
});

export const buildScreen = (content: unknown) => ({ type: 'SCREEN', content: sanitizeContent(content) });

type Checked =
  | { readonly ok: true }
  | { readonly ok: false; readonly reason: 'type' | 'version' | 'non_lie' | 'caisse' | 'preuve' };

/** Whether the display may take this for a greeting of its own register. */
export function checkHello(
  message: DisplayMessage,
  link: CustomerDisplayReceiverLink | null,
  challengeNonce: string | null,
): Checked {
  if (message?.type !== 'HELLO') return { ok: false, reason: 'type' };
  if (message.protocolVersion !== CUSTOMER_DISPLAY_PROTOCOL_VERSION) return { ok: false, reason: 'version' };
  if (!link) return { ok: false, reason: 'non_lie' };
  const { caisseDeviceId, linkKey } = link;
  if (message.caisseDeviceId !== caisseDeviceId) return { ok: false, reason: 'caisse' };
  const isProved =
    Boolean(challengeNonce) &&
    typeof message.nonce === 'string' &&
    message.nonce !== '' &&
    isSameSecret(registerProof(linkKey, caisseDeviceId, challengeNonce!), message.proof);
  return isProved ? { ok: true } : { ok: false, reason: 'preuve' };
}

/** Whether it was the register's own display that answered its greeting. */
export function checkHelloOk(message: DisplayMessage, linkKey: string, nonce: string): boolean {
  return message?.type === 'HELLO_OK' && isSameSecret(displayProof(linkKey, nonce), message.proof);
}

/** How long to wait before trying again, after so many tries in vain. */
export function reconnectDelay(attempt: unknown): number {
  const tries = Math.max(0, Math.floor(numberField(attempt)));
  return RECONNECT_DELAYS_MS[Math.min(tries, RECONNECT_DELAYS_MS.length - 1)]!;
}

export function formatMontantAfficheur(amount: unknown, symbol?: unknown): string {
  const number = numberField(amount).toFixed(2);
  const currency = textField(symbol);
  return currency ? `${number} ${currency}` : number;
}
