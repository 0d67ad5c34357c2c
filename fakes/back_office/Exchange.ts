import type { House } from './House';

export type Device = {
  readonly token: string;
  readonly house: House;
  /** What the token says of the device. */
  readonly claims: Readonly<Record<string, unknown>>;
};

/** One request of a paired device, as it came. */
export type Exchange = {
  readonly device: Device;
  /** Of the back office. */
  readonly address: string;
  readonly query: URLSearchParams;
  readonly body: Readonly<Record<string, unknown>>;
  /** The back office dies in the middle of it. */
  readonly isHalf: boolean;
};

export type Answer = {
  readonly status?: number;
  /** Sent as JSON, and bytes as they are. */
  readonly body: object;
};

/** By method and path. */
export type Routes = Readonly<Record<string, (exchange: Exchange) => Answer>>;
