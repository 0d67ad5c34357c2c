import { messageOf } from './messageOf';

/** Whether a request failed before another machine took it, so that it can't have had an effect. */
export function wasNeverSent(error: unknown): boolean {
  const message = messageOf(error);
  return /Network request failed: ([Cc]onnect|getaddrinfo|E[A-Z]+$)/.test(message);
}
