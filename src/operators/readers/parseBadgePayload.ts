export type BadgePayload = { type: 'invalid' } | { type: 'removed' } | { type: 'badge'; id: string };

const canonical = (text: string | null | undefined) => (text ?? '').trim().toUpperCase();

/** What a reader has typed between prefix and line end. A badge's id is always written in capitals. */
export function parseBadgePayload(payload: string | null | undefined, offToken = 'OFF'): BadgePayload {
  const id = canonical(payload);
  if (!id) return { type: 'invalid' };
  return id === canonical(offToken) ? { type: 'removed' } : { type: 'badge', id };
}
