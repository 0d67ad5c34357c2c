let last = 0;

/** Requests of both kinds share one count. */
export const nextRequestId = () => String(++last);

export function resetRequestIdCounter(): void {
  last = 0;
}
