import type { HttpAnswer, HttpRequest } from './HttpClient';
import { platform } from './platform';

/** One request. When its time is over or the caller's signal says so, it fails with an "AbortError". */
export async function fetchWithTimeout(
  url: string,
  options: Omit<HttpRequest, 'url' | 'signal'> = {},
  timeoutMs = 300_000,
  externalSignal: AbortSignal | null = null,
): Promise<HttpAnswer> {
  const ending = new AbortController();
  const end = () => ending.abort();
  if (externalSignal?.aborted) end();
  externalSignal?.addEventListener('abort', end);
  const timer = setTimeout(end, timeoutMs);
  try {
    // Some hosts say nothing for minutes, such as a terminal while the guest pays: unless told otherwise, only the timer
    // ends that.
    const { silenceTimeout = timeoutMs + 10_000 } = options;
    return await platform.http.request({ ...options, url, silenceTimeout, signal: ending.signal });
  } finally {
    clearTimeout(timer);
    externalSignal?.removeEventListener('abort', end);
  }
}
