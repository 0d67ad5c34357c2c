import type { Tcp, TcpSocket, TcpSocketEvents } from '../../src/platform/Tcp';

/** Connections that can be cut as networks cut them: first nothing arrives any more, and later somebody notices. */
export function cutTcp(tcp: Tcp): Tcp & { cut(address: string): void; mend(address: string): void } {
  const cutOff = new Set<string>();
  const open = new Map<TcpSocket, string>();

  function watched(socket: TcpSocket, address: string): TcpSocket {
    open.set(socket, address);
    const isCut = () => cutOff.has(address);
    const { listen, write } = socket;
    return Object.assign(socket, {
      listen: (events: TcpSocketEvents) =>
        listen.call(socket, {
          ...events,
          data: (bytes) => {
            if (!isCut()) events.data?.(bytes);
          },
          close: () => {
            open.delete(socket);
            events.close?.();
          },
        }),
      // What is written into a dead line is gone, and its writer isn't told.
      write: (bytes: Uint8Array) => (isCut() ? Promise.resolve() : write.call(socket, bytes)),
    });
  }

  return {
    connect(target) {
      if (cutOff.has(target.host)) throw new Error('EHOSTUNREACH');
      return watched(tcp.connect(target), target.host);
    },
    listen: (port, events) =>
      tcp.listen(port, {
        ...events,
        connection(socket) {
          const address = socket.remoteAddress ?? '';
          if (cutOff.has(address)) socket.destroy();
          else events.connection(watched(socket, address));
        },
      }),
    cut: (address) => void cutOff.add(address),
    mend(address) {
      // The lines from before are dead for good.
      for (const [socket, other] of open) if (other === address) socket.destroy();
      cutOff.delete(address);
    },
  };
}
