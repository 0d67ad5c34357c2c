/*
 * Lets registers print for each other without network or printer: `start` builds a relay whose
 * callbacks write into lists, and a test carries frames from one relay to the other by hand. Time
 * is faked, so hours of waiting pass at once. A restart is `register.restart()`, then a new
 * `start()` with empty lists, then `restaurer()`, which brings back what was stored.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import type { PrintJobKind } from '../PrintRequest';
import type { MeshFrame } from '../transport/MeshFrame';
import { MultiCaissePrintRelay, type UnprintedResult } from './MultiCaissePrintRelay';

const MINUTE = 60_000;

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Faked only after `freshRegister` and undone before `close`, so both run on real timers.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
});
afterEach(async () => {
  vi.useRealTimers();
  await register.close();
});

/** One register's side, with what it told its operator and what it printed for others. */
function start() {
  const told: UnprintedResult[] = [];
  const printed: string[] = [];
  const givenUp: string[] = [];
  /** What became of the texts of slips that have changed; null when nobody wants them any more. */
  const changed = new Map<string, string | null>();
  // An object, so that a test can change `reaches` after the relay was built. Until then nothing
  // gets through and jobs wait.
  const wire = { reaches: (_frame: MeshFrame): boolean => false };
  const relay = new MultiCaissePrintRelay({
    send: (frame) => wire.reaches(frame),
    sendTo: (_deviceId, frame) => wire.reaches(frame),
    emit: (_event, result) => told.push(result),
    getDeviceId: () => 'OWN',
    canSend: () => true,
    // The entry in `printed` comes after `begin` and before the outcome, so the list counts
    // attempts, failed ones too. 'power cut' never settles, which leaves its job in the middle of
    // printing.
    print: async ({ content, copies }, begin) => {
      await begin();
      printed.push(`${content} x${copies}`);
      if (content === 'power cut') return new Promise(() => {});
      return content === 'no paper' ? { success: false, error: 'Plus de papier' } : { success: true };
    },
    listPrinters: (ownerDeviceId) => [{ id: 'kitchen', ownerDeviceId }],
    renew: (jobs) =>
      jobs.flatMap((job) => {
        const content = changed.get(String(job.message.content));
        if (content === undefined) return [job];
        return content === null ? [] : [{ ...job, message: { ...job.message, content } }];
      }),
    // A job is still wanted when a text begins with its own: '1x Beer' is kept by '1x Beer, cold',
    // but not the other way round. The latest `creeLe` among them counts.
    wantedSince: ({ message }, jobs) => {
      const same = jobs.filter((job) => String(job.message.content).startsWith(String(message.content)));
      return Math.max(...same.map(({ creeLe }) => creeLe));
    },
    onGivenUp: ({ message }) => givenUp.push(String(message.content)),
  });
  const ask = (content: string, kind: PrintJobKind = 'production') =>
    relay.sendPrintRequest({
      targetDeviceId: 'BAR',
      imprimanteId: 'bar',
      kind,
      content,
      copies: 2,
      contexte: { table: '12' },
    });
  return { changed, relay, wire, told, printed, givenUp, ask };
}

test('a job waits for its register, says so once, and is printed once however often it comes', async () => {
  const [own, other] = [start(), start()];
  expect(own.ask('2x Beer')).toEqual({ correlationId: 1, sent: false });
  vi.advanceTimersByTime(20_000);
  expect(own.told).toEqual([{ correlationId: 1, success: false, queued: true, targetDeviceId: 'BAR' }]);

  const jobs: MeshFrame[] = [];
  own.wire.reaches = (frame) => jobs.push(frame) > 0;
  own.relay.onPeerAvailable('KITCHEN');
  expect(jobs).toEqual([]);
  // Twice on purpose: sending doesn't settle a job, so it goes out again until `resolveAck`
  // removes it.
  own.relay.onPeerAvailable('BAR');
  own.relay.onPeerAvailable('BAR');
  const answers: MeshFrame[] = [];
  const link = { send: (frame: MeshFrame) => answers.push(frame) > 0 };
  // The second comes while the first is being printed, on a new link perhaps; the third after its answer was lost.
  await Promise.all(jobs.map((job) => other.relay.handlePrintJob(job, link)));
  await other.relay.handlePrintJob(jobs[0]!, link);
  expect(other.printed).toEqual(['2x Beer x2']);
  expect(answers).toMatchObject([
    { type: 'PRINT_RESULT', correlationId: 1, success: true, error: null },
    { success: true },
    { success: true },
  ]);

  expect(own.relay.targetDeviceIdDuJob(1)).toBe('BAR');
  own.relay.resolveAck(1);
  expect(own.relay.targetDeviceIdDuJob(1)).toBeNull();
  expect(own.told).toHaveLength(1);
  expect(own.givenUp).toEqual([]);
});

test('a job says what is wanted when it leaves, and stays when nothing is', () => {
  const { relay, wire, changed, ask } = start();
  ask('2x Beer');
  ask('1x Soup');
  // Set while both jobs already wait, so the frame shows that `renew` is asked at sending: 2x
  // leaves as 1x, the soup not at all.
  changed.set('1x Soup', null).set('2x Beer', '1x Beer');
  const sent: unknown[] = [];
  wire.reaches = ({ content }) => sent.push(content) > 0;
  relay.onPeerAvailable('BAR');
  expect(sent).toEqual(['1x Beer']);
});

test('what the other register couldn’t print is answered with the reason, and counts as given up', async () => {
  const [own, other] = [start(), start()];
  const jobs: MeshFrame[] = [];
  own.wire.reaches = (frame) => jobs.push(frame) > 0;
  expect(own.ask('no paper').sent).toBe(true);
  const send = vi.fn(() => true);
  await other.relay.handlePrintJob(jobs[0]!, { send });
  // After a failure the same job is tried again, hence two entries in `printed`; one that
  // succeeded would only be answered.
  await other.relay.handlePrintJob(jobs[0]!, { send });
  expect(send).toHaveBeenLastCalledWith(expect.objectContaining({ success: false, error: 'Plus de papier' }));
  expect(other.printed).toHaveLength(2);
  own.relay.resolveAck(1, false);
  expect(own.givenUp).toEqual(['no paper']);
});

test('what a power cut may have printed isn’t printed again: the answer is that nobody knows', async () => {
  const job = { type: 'PRINT_JOB', jobId: 'theirs', content: 'power cut' };
  const cut = start();
  // Not awaited, since its `print` never settles. The wait below puts the restart after `begin`
  // and after the attempt.
  void cut.relay.handlePrintJob(job, { send: () => true });
  await vi.waitFor(() => expect(cut.printed).toHaveLength(1));

  await register.restart();
  const own = start();
  await own.relay.restaurer();
  const send = vi.fn(() => true);
  await own.relay.handlePrintJob(job, { send });
  expect(own.printed).toEqual([]);
  expect(send).toHaveBeenCalledWith(
    expect.objectContaining({ success: false, error: 'Interrompu pendant son impression' }),
  );
});

test('jobs and what was printed outlive a restart, but no drawer does, and none waits longer than it is worth', async () => {
  const before = start();
  before.ask('slip');
  before.ask('receipt', 'ticket');
  before.ask('DRAWER', 'drawer');
  vi.advanceTimersByTime(2 * MINUTE);
  expect(before.givenUp).toEqual(['DRAWER']);
  const job = { type: 'PRINT_JOB', jobId: 'theirs', content: 'theirs' };
  await before.relay.handlePrintJob(job, { send: () => true });
  // The first drawer was given up within two minutes; this one is still waiting when the restart
  // comes.
  before.ask('DRAWER', 'drawer');

  await register.restart();
  const own = start();
  // Asked before `restaurer`, so the restored jobs may neither take its number nor push it out.
  // Three remain: new, slip and receipt.
  own.ask('new');
  await own.relay.restaurer();
  expect([1, 2, 3, 4].map((id) => own.relay.jobIdDuJob(id) !== null)).toEqual([true, true, true, false]);
  await own.relay.handlePrintJob(job, { send: () => true });
  expect(own.printed).toEqual([]);

  // The slip is now 2 + 29 = 31 minutes old and has expired. 'new' is only 29, and the receipt, of
  // kind 'ticket', may wait longer.
  vi.advanceTimersByTime(29 * MINUTE);
  expect(own.told.filter(({ expired }) => expired)).toMatchObject([
    { correlationId: 2, kind: 'production', contexte: { table: '12' } },
  ]);
  vi.advanceTimersByTime(24 * 60 * MINUTE);
  // In the order in which they ran out: 'new' was asked two minutes after the slip, and the
  // receipt lasts longest.
  expect(own.givenUp).toEqual(['slip', 'new', 'receipt']);
});

test('a job is worth waiting for as long as somebody asks for what it holds', () => {
  const own = start();
  own.ask('1x Beer');
  vi.advanceTimersByTime(20 * MINUTE);
  own.ask('1x Beer, cold');
  // '1x Beer' is 49 minutes old, but `wantedSince` answers with the second job's time, 29 minutes
  // ago. Two more make 31, and both go together.
  vi.advanceTimersByTime(29 * MINUTE);
  expect(own.givenUp).toEqual([]);
  vi.advanceTimersByTime(2 * MINUTE);
  expect(own.givenUp).toEqual(['1x Beer', '1x Beer, cold']);
});

test('the others hear of the printers that hang here', () => {
  const { relay, wire } = start();
  const frames: MeshFrame[] = [];
  wire.reaches = (frame) => frames.push(frame) > 0;
  // The fake `listPrinters` returns the owner it is asked for, so 'OWN' in the frame shows that
  // the relay asked with its own device id.
  relay.publishLocalPrinters();
  expect(frames).toMatchObject([
    { type: 'EVENT', eventType: 'IMPRIMANTE_UPDATED', data: { id: 'kitchen', ownerDeviceId: 'OWN' } },
  ]);
});
