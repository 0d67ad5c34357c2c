export type HttpRequest = {
  readonly url: string;
  /** GET unless given. */
  readonly method?: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Uint8Array;
  /** Milliseconds to reach the host; 10,000 unless given. */
  readonly connectTimeout?: number;
  /** Milliseconds without a byte from the host; 60,000 unless given. */
  readonly silenceTimeout?: number;
  /** Bytes of an answer that is taken; 4 MB unless given. A longer one is an error. */
  readonly longestAnswer?: number;
  readonly signal?: AbortSignal;
};

export interface HttpAnswer {
  readonly status: number;
  /** Whether the status is of the kind 2xx. */
  readonly ok: boolean;
  /** By lower-case name. */
  readonly headers: Readonly<Record<string, string>>;
  readonly body: Uint8Array;
  text(): string;
  /** Throws an error that says "JSON" when the body isn't any. */
  json<T = unknown>(): T;
}

/**
 * Requests to other machines. One with a body or a key follows no redirect and answers with its status. A host that can't be reached, or falls silent, gives an error that
 * says "Network".
 */
export interface HttpClient {
  request(request: HttpRequest): Promise<HttpAnswer>;
}
