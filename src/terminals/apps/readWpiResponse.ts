import type { WpiResponse } from './WpiResponse';

const TEXTS = [
  'errorCondition',
  'remark',
  'actionCode',
  'timestamp',
  'applicationLabel',
  'brandName',
  'paymentSolutionReference',
  'terminalIdentifier',
] as const satisfies readonly (keyof WpiResponse)[];
const CENTS = ['authorizedAmount', 'tipAmount'] as const satisfies readonly (keyof WpiResponse)[];

function text(value: unknown): string | undefined {
  if (value === null || value === undefined) return undefined;
  return typeof value === 'string' ? value : JSON.stringify(value);
}

function cents(value: unknown): number | undefined {
  const amount = value === null || value === '' ? Number.NaN : Number(value);
  return Number.isFinite(amount) ? amount : undefined;
}

/**
 * What the app has written, null when that is no object. Its values are made what the register stores: a sale whose
 * card was charged is never lost for a number in place of a text. Throws when it can't be read.
 */
export function readWpiResponse(written: string): WpiResponse | null {
  const response: (WpiResponse & Record<string, unknown>) | null = JSON.parse(written);
  if (!response || typeof response !== 'object') return null;
  return {
    ...response,
    ...Object.fromEntries(
      TEXTS.filter((name) => name in response).map((name) => [name, text(response[name])]),
    ),
    ...Object.fromEntries(
      CENTS.filter((name) => name in response).map((name) => [name, cents(response[name])]),
    ),
  };
}
