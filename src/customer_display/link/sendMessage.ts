import { encodeFrame } from '../../mesh/transport/MultiCaisseFrameCodec';
import { messageOf } from '../../platform/messageOf';
import type { TcpSocket } from '../../platform/Tcp';

/** A connection that fails ends, which is heard of; a message that no frame can hold is left out. */
export function sendMessage(socket: TcpSocket, message: object): void {
  try {
    socket.write(encodeFrame(message)).catch(() => {});
  } catch (error) {
    console.warn('[Afficheur] Envoi impossible:', messageOf(error));
  }
}
