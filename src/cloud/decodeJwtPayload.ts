/** What a token says of itself, or null. The signature is the back office's business. */
export function decodeJwtPayload(token: string): Readonly<Record<string, unknown>> | null {
  try {
    const payload = token.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/');
    const claims: unknown = JSON.parse(atob(payload));
    return typeof claims === 'object' ? (claims as Record<string, unknown>) : null;
  } catch {
    return null;
  }
}
