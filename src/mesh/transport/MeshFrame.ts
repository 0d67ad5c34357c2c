/** One message between registers. Its type is all that is sure of one that came from outside. */
export type MeshFrame = { readonly type: string; readonly [member: string]: unknown };

export const isMeshFrame = (value: unknown): value is MeshFrame =>
  typeof value === 'object' && value !== null && typeof (value as { type?: unknown }).type === 'string';

/** What a frame names by text or number, as text; null when it names nothing. */
export const nameIn = (value: unknown): string | null =>
  (typeof value === 'string' && value !== '') || typeof value === 'number' ? String(value) : null;
