export type TcpSocketEvents = {
  /** A dialled connection is open; an accepted one is open from the start. */
  readonly connect?: () => void;
  readonly data?: (bytes: Uint8Array) => void;
  /** `close` follows. */
  readonly error?: (error: Error) => void;
  /** The last event of every socket, also after `destroy`. */
  readonly close?: () => void;
};

export interface TcpSocket {
  /** None before the connection is open. */
  readonly remoteAddress: string | undefined;
  readonly destroyed: boolean;
  /** One listener at a time: a new one replaces the one before. What arrives before the first is kept for it. */
  listen(events: TcpSocketEvents): void;
  /** Calls keep their order. Resolves when the system has taken the bytes; a failure also comes as an event. */
  write(bytes: Uint8Array): Promise<void>;
  setNoDelay(on: boolean): void;
  /** Milliseconds of silence before the system asks whether the other side is still there. */
  setKeepAlive(on: boolean, initialDelay?: number): void;
  /** Ends our side once everything is written; the connection ends with the other side, or 30 seconds later. */
  end(): void;
  /** Ends the connection at once. */
  destroy(): void;
}

export type TcpServerEvents = {
  readonly listening?: (port: number) => void;
  /** The socket belongs to the listener, and outlives the server. */
  readonly connection: (socket: TcpSocket) => void;
  /** The port can't be had, or was lost. */
  readonly error?: (error: Error) => void;
};

export interface TcpServer {
  /** Resolves when the port is free again. Accepted sockets stay open. */
  close(): Promise<void>;
}

export interface Tcp {
  connect(target: { readonly host: string; readonly port: number }): TcpSocket;
  /** Port 0 takes a free one. Only `registers` are bound to the network that the installation names for them. */
  listen(port: number, events: TcpServerEvents, callers?: 'anybody' | 'registers'): TcpServer;
}
