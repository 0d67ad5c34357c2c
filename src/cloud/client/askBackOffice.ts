import { TextError } from '../../i18n/TextError';
import { fetchWithTimeout } from '../../platform/fetchWithTimeout';
import type { HttpAnswer, HttpRequest } from '../../platform/HttpClient';
import { BackOfficeRefusal } from './BackOfficeRefusal';
import { backOfficeAddress } from './backOfficeAddress';

/** Milliseconds for what somebody waits for. */
export const LONGEST_ANSWER = 12_000;
/** Milliseconds for a whole catalogue over a slow line. What still trickles then may never end. */
const LONGEST_EXCHANGE = 120_000;

/** Bytes of an answer. */
export const LARGEST_CATALOGUE = 64 * 1024 * 1024;

type Request = Pick<HttpRequest, 'method' | 'headers'> & {
  /** Sent as JSON. */
  readonly body?: object;
  /** Milliseconds for the whole exchange, where somebody waits for it; two minutes unless given. */
  readonly within?: number;
  /** Milliseconds without a word from the host; a minute unless given. */
  readonly silence?: number;
  /** Bytes of the answer; 4 MB unless given. */
  readonly largest?: number;
};

export type BackOfficeAnswer = {
  readonly status: number;
  /** A status of the kind 2xx and a JSON object: a proxy's page has the status, too. */
  readonly ok: boolean;
  /** The status alone, for what the back office only acknowledges. */
  readonly accepted: boolean;
  /** Empty when it wasn't a JSON object. */
  readonly body: Readonly<Record<string, unknown>>;
};

/** One request to the back office, which may refuse it; fails when there is no answer. */
export async function askBackOffice(
  path: string,
  { method, headers, body, within, silence = 60_000, largest }: Request,
): Promise<BackOfficeAnswer> {
  const url = backOfficeAddress().replace(/\/$/, '') + path;
  const limits = { silenceTimeout: silence, longestAnswer: largest };
  const request = { method, headers, ...limits, ...(body && { body: JSON.stringify(body) }) };
  const answer = await fetchWithTimeout(url, request, within ?? LONGEST_EXCHANGE).catch((error) => {
    if (error?.name !== 'AbortError') throw error;
    throw within
      ? new TextError('services.sorvakCloud.timeout')
      : new Error('Network request failed: the answer has no end');
  });
  const read = readObject(answer);
  return { status: answer.status, ok: answer.ok && read !== null, accepted: answer.ok, body: read ?? {} };
}

/** Why the back office refused, in its own words or else in these, which name what was asked. */
export function refusal({ status, body }: BackOfficeAnswer, asked: string): BackOfficeRefusal {
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  return new BackOfficeRefusal(text(body.error) || `${asked} (${status})`, status, text(body.code));
}

function readObject(answer: HttpAnswer): Record<string, unknown> | null {
  try {
    const body = answer.json();
    return body && typeof body === 'object' && !Array.isArray(body) ? { ...body } : null;
  } catch {
    return null;
  }
}
