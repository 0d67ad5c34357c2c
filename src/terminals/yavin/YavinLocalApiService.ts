/*
 * Talks HTTP and JSON with a Yavin terminal: a ping, a payment, and a request to stop one. Each
 * call builds its base URL first and fails at once without it. startPayment sorts its failures by
 * what they mean for the guest's money (never sent, cancelled, or answer lost) and gives a
 * readable answer to mapTransactionResponse. The idempotent key links the calls: abort names a
 * payment by the key that it was sent with, and a repeated payment is recognized by it.
 */
import { errorText } from '../../data/errorText';
import { generateUUID } from '../../data/generateUUID';
import { readSetting } from '../../data/settings/readSetting';
import { fetchWithTimeout } from '../../platform/fetchWithTimeout';
import type { HttpAnswer } from '../../platform/HttpClient';
import { messageOf } from '../../platform/messageOf';
import { wasNeverSent } from '../../platform/wasNeverSent';
import { openPaymentEvents } from '../openPaymentEvents';
import { buildBaseUrl } from './buildBaseUrl';
import { mapTransactionResponse } from './mapTransactionResponse';
import { stripAndNormalizeHost } from './stripAndNormalizeHost';
import type { YavinAnswer } from './YavinAnswer';
import type { YavinPaymentResult } from './YavinPaymentResult';

/**
 * What isn't listed goes out as a debit, PAYMENT among it. A new type that moves money the other
 * way must be added here, or the guest would be charged.
 */
const WIRE_TYPES: Readonly<Record<string, string>> = {
  REFUND: 'refund',
  REVERSAL: 'reversal',
  reversal: 'reversal',
};
const JSON_BODY = { 'Content-Type': 'application/json' };
const NO_ADDRESS = 'Adresse du terminal manquante';

type Payment = {
  readonly host: string;
  /** In cents, like the tip. */
  readonly amount: number;
  readonly giftAmount?: number;
  readonly transactionType?: 'PAYMENT' | 'REFUND' | 'REVERSAL';
  readonly reference: string;
  readonly idempotentUuid?: string | null;
  /** Names the transaction that a reversal takes back. */
  readonly receiptTicketJson?: string | null;
  readonly externalAbortSignal?: AbortSignal | null;
  /** Called once when the terminal has answered, before its answer is read. */
  readonly onHttpOkBeforeBody?: (() => void) | null;
};

/**
 * A timeout and a cancel both arrive under this name; startPayment tells them apart by looking at
 * the caller's signal.
 */
const isAborted = (error: unknown) => (error as Error)?.name === 'AbortError';
/** What can't be read says nothing. */
function readStatus(answer: HttpAnswer): { readonly status?: unknown; readonly message?: unknown } {
  try {
    // A body of null is valid JSON, and without the fallback the callers couldn't take fields from
    // it.
    return answer.json<object | null>() ?? {};
  } catch {
    return {};
  }
}

/** Another machine at this address may say anything; what is no text can't be shown. */
const shown = (message: unknown) => (typeof message === 'string' ? message : '');

/** The terminal's answer, or why it can't be read. */
function readAnswer(response: HttpAnswer): YavinAnswer | string {
  // Stays null when the body is empty, so that this is reported as an empty answer and not as
  // invalid JSON.
  let answer: unknown = null;
  try {
    if (response.text()) answer = response.json();
  } catch {
    return 'Réponse du terminal invalide (JSON)';
  }
  // Any falsy JSON counts as empty: a body of null with status 200 gives "Réponse vide (HTTP
  // 200)".
  if (!answer) return `Réponse vide (HTTP ${response.status})`;
  if (!response.ok) {
    const { message, error } = answer as YavinAnswer;
    // The status is set to ko whatever the body claims: a 503 with
    // {"status":"ok","message":"Occupé"} becomes a refusal with the error Occupé. As this is an
    // object and not a text, startPayment doesn't take it for a lost answer.
    return { status: 'ko', error: message || error || `Erreur HTTP ${response.status}` };
  }
  try {
    // The answer may be JSON packed into a JSON string, so a text is parsed once more.
    if (typeof answer === 'string') answer = JSON.parse(answer);
  } catch {
    // Falls through to the message for an invalid answer, as a number or true does.
    answer = null;
  }
  return answer && typeof answer === 'object' ? answer : 'Réponse du terminal invalide';
}

/** Yavin terminals on the local network. Nothing here throws: a failure is a result too. */
export const YavinLocalApiService = {
  /** Each time another one. Asked with a key that it knows, the terminal answers with the payment that it holds. */
  generateIdempotentUuid: generateUUID,

  getConfiguredHostFromRealm(): string {
    return stripAndNormalizeHost(readSetting('yavin_local_host'));
  },

  normalizeHostInput: stripAndNormalizeHost,

  /** Whether the terminal is there. */
  async ping(host: string): Promise<{ ok: boolean; error?: string; body?: object }> {
    const base = buildBaseUrl(host);
    if (!base) return { ok: false, error: NO_ADDRESS };
    try {
      const answer = await fetchWithTimeout(`${base}/ping`, {}, 10_000);
      // Read before the HTTP status is checked, so that the caller gets the body of a failed ping
      // too.
      const body = readStatus(answer);
      if (!answer.ok) return { ok: false, error: `HTTP ${answer.status}`, body };
      if (body.status === 'ok') return { ok: true, body };
      return { ok: false, error: shown(body.message) || 'Réponse inattendue', body };
    } catch (error) {
      if (isAborted(error)) return { ok: false, error: 'Délai dépassé (ping)' };
      return { ok: false, error: errorText(error, messageOf(error, 'Erreur réseau')) };
    }
  },

  /** Asks the terminal to stop the payment of this key. */
  async abort(
    host: string,
    idempotentUuid: string | null = null,
  ): Promise<{ success: boolean; error?: string }> {
    const base = buildBaseUrl(host);
    if (!base) return { success: false, error: NO_ADDRESS };
    try {
      // Without a key the body is an empty object and names no payment.
      const body = JSON.stringify(idempotentUuid ? { idempotentUuid } : {});
      const request = { method: 'POST', headers: JSON_BODY, body };
      const answer = await fetchWithTimeout(`${base}/abort`, request, 15_000);
      const { status, message } = readStatus(answer);
      if (!answer.ok) return { success: false, error: shown(message) || `HTTP ${answer.status}` };
      if (status !== 'ok') return { success: false, error: shown(message) };
      // Told only after the terminal has said ok. Any earlier, a payment that may still go through
      // would be noted as not charged.
      if (idempotentUuid) openPaymentEvents.emit('told', { id: idempotentUuid, told: 'notCharged' });
      return { success: true };
    } catch (error) {
      return { success: false, error: isAborted(error) ? 'Délai dépassé' : messageOf(error) };
    }
  },

  async startPayment({
    host,
    amount,
    giftAmount = 0,
    transactionType = 'PAYMENT',
    reference,
    idempotentUuid: given = null,
    receiptTicketJson = null,
    externalAbortSignal = null,
    onHttpOkBeforeBody = null,
  }: Payment): Promise<YavinPaymentResult> {
    const base = buildBaseUrl(host);
    if (!base) {
      const error = 'Adresse du terminal Yavin (réseau local) non configurée';
      return { success: false, error, status: 'FAILURE' };
    }
    // An empty key is replaced too. To ask again after a lost answer, the caller must pass the
    // same key; with a new one the terminal would take it for another payment. That is why each
    // failure from here on carries the key.
    const idempotentUuid = given || generateUUID();
    const failure = (error: string, more: Partial<YavinPaymentResult> = {}): YavinPaymentResult => {
      return { success: false, error, status: 'FAILURE', idempotentUuid, ...more };
    };
    const wireType = WIRE_TYPES[transactionType] ?? 'debit';
    // The receipt is added only if something is left of it after trimming; otherwise the field is
    // missing altogether, not empty.
    const body = JSON.stringify({
      amount,
      giftAmount,
      transactionType: wireType,
      vendor: { softwareVersion: '0.0.1', softwareName: 'KV POS' },
      reference,
      idempotentUuid,
      ...(receiptTicketJson?.trim() && { receiptTicketJson: receiptTicketJson.trim() }),
    });
    // Taken before the request, so it tells when the payment was asked for, which can be minutes
    // before the answer.
    const timestamp = new Date().toISOString();

    let response: HttpAnswer;
    try {
      const request = { method: 'POST', headers: JSON_BODY, body };
      // The guest has five minutes to pay, and the caller's signal can end the wait earlier.
      response = await fetchWithTimeout(`${base}/payment`, request, 300_000, externalAbortSignal);
    } catch (error) {
      if (!isAborted(error)) {
        const text = messageOf(error, 'Erreur réseau vers le terminal Yavin');
        // Only what surely never left may be called neverSent. After any other network error the
        // terminal may have charged the card, so the answer counts as lost.
        if (wasNeverSent(error)) return failure(text, { neverSent: true });
        return failure(errorText(error, text), { answerLost: true });
      }
      // Checked before the timeout is assumed, since both raise the same error. The terminal isn't
      // told here; that takes a call of abort with the same key.
      if (externalAbortSignal?.aborted) return failure('Paiement annulé', { userCancelled: true });
      return failure('Délai dépassé : aucune réponse du terminal (5 min max)', { answerLost: true });
    }
    // Comes before the body is judged, so the watcher learns that the terminal has answered, not
    // that the payment succeeded.
    if (response.ok) {
      try {
        onHttpOkBeforeBody?.();
      } catch {
        // The payment's outcome doesn't depend on who watches.
      }
    }

    const answer = readAnswer(response);
    // The terminal did answer, but not legibly, so the card may have been charged.
    if (typeof answer === 'string') return failure(answer, { answerLost: true });
    // A terminal that knows the key may answer with the payment it holds. Taken as it is, that old
    // debit would pass for a successful reversal. An answer without a type becomes the text
    // "undefined" and goes on to the mapping.
    if (wireType === 'reversal' && String(answer.transactionType).toLowerCase() === 'debit') {
      return failure(
        'Réponse incohérente : le terminal a renvoyé l’ancien débit (idempotence). Nouvel essai ou remboursement.',
      );
    }
    return mapTransactionResponse(answer, idempotentUuid, amount, timestamp);
  },
};
