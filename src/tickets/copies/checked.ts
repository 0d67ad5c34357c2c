export type Members = Readonly<Record<string, unknown>>;

/** For what came from another register: nothing of it is sure. */
export const isObject = (value: unknown): value is Members =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const textIn = (value: unknown) => (typeof value === 'string' && value ? value : undefined);
