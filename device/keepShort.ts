import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';

/** Far more than a proof takes; a window for the guest says nothing at all. */
const STRANGER_BYTES = 16 * 1024;

/**
 * Ends a link on which more is said than a stranger may: one message could fill the memory. Answers the function that
 * gives it room, once it is known who speaks.
 */
export function keepShort(link: WebSocket, socket: Duplex): () => void {
  let heard = 0;
  let isKnown = false;
  const count = (bytes: Uint8Array) => {
    heard += bytes.length;
    if (!isKnown && heard > STRANGER_BYTES) link.terminate();
  };
  socket.on('data', count);
  return () => {
    isKnown = true;
    socket.off('data', count);
  };
}
