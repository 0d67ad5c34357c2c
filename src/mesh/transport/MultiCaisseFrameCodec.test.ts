/*
 * Runs the frame writer and reader against each other and against frames built by hand. One
 * decoder serves several tests: its callbacks put messages and faults into the shared list
 * `heard`, in the order in which they come, and its limit is read from the variable `limit`. Both
 * are renewed before each test, and the decoder is reset, since a fatal fault would otherwise
 * leave it deaf for the tests after.
 */
import { beforeEach, expect, test } from 'vitest';
import { createFrameDecoder, encodeFrame, MAX_FRAME_BYTES } from './MultiCaisseFrameCodec';

let heard: unknown[];
let limit: number | undefined;
const decoder = createFrameDecoder({
  onMessage: (value) => heard.push(value),
  onError: ({ message, fatal }) => heard.push(`${fatal ? 'over' : 'skipped'}: ${message}`),
  // A getter, so that a test can change the limit after the decoder is made; undefined means the
  // codec's own maximum.
  get maxFrameBytes() {
    return limit;
  },
});

beforeEach(() => {
  heard = [];
  limit = undefined;
  decoder.reset();
});

const join = (...parts: Uint8Array[]) => Uint8Array.from(parts.flatMap((part) => [...part]));
const header = (length: number) => {
  const bytes = new Uint8Array(4);
  new DataView(bytes.buffer).setUint32(0, length);
  return bytes;
};
const raw = (...bytes: number[]) => join(header(bytes.length), Uint8Array.from(bytes));

test('frames come out whole and in order, however the bytes were cut', () => {
  const messages = [
    { type: 'PING', none: undefined, empty: null },
    { type: 'EVENT', text: 'café' },
    { type: 'PONG' },
  ];
  const stream = join(...messages.map(encodeFrame));
  expect([...encodeFrame(messages[2])]).toEqual([
    0,
    0,
    0,
    15,
    ...new TextEncoder().encode('{"type":"PONG"}'),
  ]);

  // One byte at a time cuts through the header and through the two bytes of the é.
  for (const piece of [1, 3, 7, 50, stream.length]) {
    heard = [];
    for (let at = 0; at < stream.length; at += piece) decoder.push(stream.subarray(at, at + piece));
    expect(heard).toEqual([{ type: 'PING', empty: null }, { type: 'EVENT', text: 'café' }, { type: 'PONG' }]);
    expect(decoder.pendingBytes()).toBe(0);
  }

  // Nine bytes are a whole header and five of the 28 bytes of text, so they wait.
  decoder.push(join(stream, stream.subarray(0, 9)));
  expect(decoder.pendingBytes()).toBe(9);
});

test('an unreadable text is skipped, and a broken one read as far as it goes', () => {
  // A lone brace isn't JSON. The 0xff between quotes isn't UTF-8, but decodes to the replacement
  // character.
  decoder.push(join(raw(0x7b), raw(0x22, 0xff, 0x22), encodeFrame('next')));
  expect(heard).toEqual([expect.stringMatching(/^skipped: Trame illisible: ./), '\uFFFD', 'next']);
});

test.each([
  [0, 'over: Trame de longueur nulle'],
  [MAX_FRAME_BYTES + 1, 'over: Trame annoncee a 8388609 octets, au-dela du maximum'],
])('an announced length of %i ends the conversation at once', (length, fault) => {
  decoder.push(header(length));
  decoder.push(encodeFrame('lost'));
  expect(heard).toEqual([fault]);
  expect(decoder.pendingBytes()).toBe(0);

  decoder.reset();
  decoder.push(encodeFrame('next'));
  expect(heard).toEqual([fault, 'next']);
});

test('the largest frame passes, one byte more is refused by its writer', () => {
  // Two less, for the quotes that JSON puts around the text.
  const text = 'x'.repeat(MAX_FRAME_BYTES - 2);
  const frame = encodeFrame(text);
  for (let at = 0; at < frame.length; at += 65_536) decoder.push(frame.subarray(at, at + 65_536));
  expect(heard[0] === text).toBe(true);
  expect(() => encodeFrame(`${text}x`)).toThrow('Trame de 8388609 octets, au-dela du maximum de 8388608');
});

test('a limit that one message lifts holds for the next one in the same piece', () => {
  limit = 10;
  // With their quotes the texts take 4 and 23 bytes. The second passes because the limit is read
  // again once the first is delivered.
  const stream = join(encodeFrame('in'), encodeFrame('much longer than that'));
  const lifting = createFrameDecoder({
    onMessage(value) {
      heard.push(value);
      limit = undefined;
    },
    get maxFrameBytes() {
      return limit;
    },
  });
  lifting.push(stream);
  expect(heard).toEqual(['in', 'much longer than that']);
});

test('a stranger may say 16 KB in all, and nothing that can’t be read', () => {
  let isStranger = true;
  const listen = () =>
    createFrameDecoder({
      isStranger: () => isStranger,
      onMessage: (value) => heard.push(String(value).length),
      onError: ({ message, fatal }) => heard.push(`${fatal ? 'over' : 'skipped'}: ${message}`),
    });
  // Each takes 4006 bytes with quotes and header. Four make 16,024, which leaves 360 of the
  // 16,384: too few for the announced 4002.
  const flood = Array.from({ length: 5 }, () => encodeFrame('x'.repeat(4000)));
  listen().push(join(...flood));
  expect(heard).toEqual([4000, 4000, 4000, 4000, expect.stringMatching(/^over: Trame annoncee a 4002/)]);

  heard = [];
  listen().push(join(raw(0x7b), raw(0x7b), encodeFrame('next')));
  expect(heard).toEqual([expect.stringMatching(/^over: Trame illisible/)]);

  heard = [];
  const known = listen();
  known.push(flood[0]!);
  isStranger = false;
  // Adds seven entries to the one before: five texts, the skipped brace and 'next'.
  known.push(join(...flood, raw(0x7b), encodeFrame('next')));
  expect(heard).toHaveLength(8);
});
