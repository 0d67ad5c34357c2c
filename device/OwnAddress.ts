import type { Socket } from 'node:net';

export type OwnAddress = {
  /** Where the register meets other machines; every network of this one unless given. */
  readonly network?: string;
  /** Where the device serves its page. */
  readonly page?: { readonly address: string; readonly port: number };
};

/** Asked once the connection is open, because many names and numbers lead to the same address. */
export function isOwnPort(socket: Socket, { page }: OwnAddress): boolean {
  return socket.remotePort === page?.port && socket.remoteAddress?.replace('::ffff:', '') === page?.address;
}
