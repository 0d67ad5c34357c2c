import { messageOf } from '../../platform/messageOf';

/** The largest body, written or read. */
export const MAX_FRAME_BYTES = 8_388_608;
/** All that whoever hasn't proved himself yet may say. */
const STRANGER_BYTES = 16_384;

const HEADER = 4;

/** The message as one frame: the length of its text in four bytes, highest first, and the text. */
export function encodeFrame(message: unknown): Uint8Array {
  const body = new TextEncoder().encode(JSON.stringify(message));
  if (body.length > MAX_FRAME_BYTES)
    throw new Error(`Trame de ${body.length} octets, au-dela du maximum de ${MAX_FRAME_BYTES}`);
  const frame = new Uint8Array(HEADER + body.length);
  new DataView(frame.buffer).setUint32(0, body.length);
  frame.set(body, HEADER);
  return frame;
}

/** Whether a message can be sent at all, with what a link adds to it. */
export const fitsIntoFrame = (message: unknown): boolean =>
  new TextEncoder().encode(JSON.stringify(message)).length < MAX_FRAME_BYTES - 100;

export type FrameFault = {
  readonly message: string;
  /** What follows can't be told apart any more: the connection has to end. */
  readonly fatal: boolean;
};

type DecoderOptions = {
  readonly onMessage: (value: unknown) => void;
  readonly onError?: (fault: FrameFault) => void;
  /** Read at each frame. */
  readonly maxFrameBytes?: number;
  /** Whoever hasn't proved himself yet has little room, and ends the conversation with what can't be read. */
  readonly isStranger?: () => boolean;
};

export type FrameDecoder = {
  /** Delivers every frame that is complete now, before it returns. */
  push(bytes: Uint8Array): void;
  /** As new: for the next connection. */
  reset(): void;
  pendingBytes(): number;
};

export function createFrameDecoder(options: DecoderOptions): FrameDecoder {
  const { onMessage, onError, isStranger = () => false } = options;
  let held: Uint8Array = new Uint8Array();
  let used = 0;
  let stopped = false;
  let fromStranger = 0;

  function hold(chunk: Uint8Array): void {
    if (used + chunk.length > held.length) {
      // Grows ahead, so that a long frame in many pieces isn't copied for each of them.
      const room = new Uint8Array(used === 0 ? chunk.length : (used + chunk.length) * 2);
      room.set(held.subarray(0, used));
      held = room;
    }
    held.set(chunk, used);
    used += chunk.length;
  }

  function drop(): void {
    held = new Uint8Array();
    used = 0;
  }

  function stop(message: string): void {
    drop();
    stopped = true;
    onError?.({ message, fatal: true });
  }

  function read(body: Uint8Array): void {
    let value: unknown;
    try {
      value = JSON.parse(new TextDecoder().decode(body));
    } catch (error) {
      const message = `Trame illisible: ${messageOf(error)}`;
      if (isStranger()) stop(message);
      else onError?.({ message, fatal: false });
      return;
    }
    onMessage(value);
  }

  return {
    push(chunk) {
      if (stopped) return;
      hold(chunk);
      while (used >= HEADER) {
        const length = new DataView(held.buffer).getUint32(0);
        if (length === 0) return stop('Trame de longueur nulle');
        if (
          length > (isStranger() ? STRANGER_BYTES - fromStranger : (options.maxFrameBytes ?? MAX_FRAME_BYTES))
        )
          return stop(`Trame annoncee a ${length} octets, au-dela du maximum`);
        const end = HEADER + length;
        if (used < end) return;
        if (isStranger()) fromStranger += end;
        const body = held.subarray(HEADER, end);
        // Before anybody hears of the frame, who may reset this decoder.
        held = held.slice(end, used);
        used = held.length;
        read(body);
      }
    },
    reset() {
      drop();
      stopped = false;
      fromStranger = 0;
    },
    pendingBytes: () => used,
  };
}
