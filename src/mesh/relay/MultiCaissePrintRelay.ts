import { generateUUID } from '../../data/generateUUID';
import { messageOf } from '../../platform/messageOf';
import { steadyInterval } from '../../platform/time/steadyInterval';
import type { PrintJobKind, PrintRequest } from '../PrintRequest';
import type { MeshFrame, SentFrame } from '../transport/MeshFrame';
import { MultiCaissePrintRelayStorage } from './MultiCaissePrintRelayStorage';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const NOTICE_MS = 5000;
const EXPIRY_SECONDS = 60;
const MOST_PRINTED = 300;

/** How long a print is worth waiting for. */
const WORTH_MS: Partial<Record<PrintJobKind, number>> = { production: 30 * MINUTE, drawer: MINUTE };

type Contexte = Readonly<Record<string, unknown>> | null;

export type StoredJob = {
  /** The same over restarts and on all registers. */
  readonly jobId: string;
  readonly targetDeviceId: string;
  readonly message: SentFrame;
  readonly kind: PrintJobKind;
  /** Milliseconds since 1970. */
  readonly creeLe: number;
  readonly contexte: Contexte;
};
type Job = StoredJob & { /** Counted from 1 in each run. */ readonly correlationId: number };

type PrintOutcome = { readonly success: boolean; readonly error?: string };

/** A job of another register that was printed here. */
export type PrintedJob = {
  readonly jobId: string;
  readonly le: number;
  /** Its printer was reached, and how it ended isn't known yet. */
  readonly enCours?: true;
};

/** A print that hasn't come back as printed. */
export type UnprintedResult = {
  readonly correlationId: number;
  readonly success: false;
  readonly targetDeviceId: string;
  /** It waits for the other register. */
  readonly queued?: true;
  /** It has waited too long. */
  readonly expired?: true;
  readonly kind?: PrintJobKind;
  readonly contexte?: Contexte;
};

type Send = (frame: SentFrame) => boolean;

type Options = {
  /** To all registers. */
  readonly send: Send;
  readonly sendTo: (deviceId: string, frame: SentFrame) => boolean;
  readonly sendToHub?: Send;
  readonly emit: (event: 'printResult', result: UnprintedResult) => void;
  readonly getDeviceId: () => string | null;
  /** Whether another register is linked. */
  readonly canSend: () => boolean;
  /** Prints a job of another register here. `begin` ends before the printer gets anything. */
  readonly print: (job: IncomingJob, begin: () => Promise<void>) => Promise<PrintOutcome>;
  /** This register's printers, as others are told of them. */
  readonly listPrinters: (ownerDeviceId: string) => readonly unknown[];
  /** Hears of each job that the other register has printed. */
  readonly onPrinted?: (job: StoredJob) => void;
  /** Hears of each job that the other register didn't print and never will. */
  readonly onGivenUp?: (job: StoredJob, why: 'failed' | 'expired') => void;
  /** The jobs as they are wanted now; those that nobody wants any more are missing. */
  readonly renew?: (jobs: readonly StoredJob[]) => readonly StoredJob[];
  /** When a job was last asked for, in milliseconds since 1970. */
  readonly wantedSince?: (job: StoredJob, jobs: readonly StoredJob[]) => number;
  readonly storage?: typeof MultiCaissePrintRelayStorage;
  readonly now?: () => number;
  readonly newId?: () => string;
};

export type IncomingJob = {
  readonly imprimanteId: string;
  readonly kind: PrintJobKind;
  readonly content: string;
  readonly copies?: number;
};

/**
 * Prints of registers on each other's printers. A job is kept, also over a restart, until the other register has told
 * how it went, or until nobody wants it any more; sent twice, it is printed once.
 */
export class MultiCaissePrintRelay {
  readonly #options: Options & Required<Pick<Options, 'storage' | 'now' | 'newId'>>;
  #jobs: Job[] = [];
  #lastCorrelationId = 0;
  readonly #notices = new Map<number, ReturnType<typeof setTimeout>>();
  #endExpiry: (() => void) | undefined;
  #saving: Promise<void> = Promise.resolve();
  #printed: PrintedJob[] = [];
  readonly #printing = new Map<string, Promise<PrintOutcome>>();

  constructor(options: Options) {
    this.#options = { storage: MultiCaissePrintRelayStorage, now: Date.now, newId: generateUUID, ...options };
  }

  /** Answers at once whether the job has left. */
  sendPrintRequest({ targetDeviceId, imprimanteId, kind, content, copies, contexte, ...own }: PrintRequest): {
    readonly correlationId: number;
    readonly sent: boolean;
  } {
    const known = this.#jobs.find((job) => job.jobId === own.jobId);
    if (known) return { correlationId: known.correlationId, sent: this.#send(known.correlationId) };
    const correlationId = ++this.#lastCorrelationId;
    const jobId = own.jobId ?? this.#options.newId();
    const message: SentFrame = {
      type: 'PRINT_JOB',
      correlationId,
      jobId,
      targetDeviceId,
      imprimanteId,
      kind,
      content,
      copies,
    };
    const creeLe = this.#options.now();
    this.#jobs.push({
      correlationId,
      jobId,
      targetDeviceId,
      message,
      kind: kind || 'ticket',
      creeLe,
      contexte: contexte ?? null,
    });
    this.#changed();
    const notice = setTimeout(() => {
      this.#notices.delete(correlationId);
      this.#options.emit('printResult', { correlationId, success: false, queued: true, targetDeviceId });
    }, NOTICE_MS);
    this.#notices.set(correlationId, notice);
    return { correlationId, sent: this.#send(correlationId) };
  }

  /** Resolves when every job so far outlives a restart. */
  kept(): Promise<void> {
    return this.#saving;
  }

  targetDeviceIdDuJob(correlationId: unknown): string | null {
    return this.#find(correlationId)?.targetDeviceId ?? null;
  }

  jobIdDuJob(correlationId: unknown): string | null {
    return this.#find(correlationId)?.jobId ?? null;
  }

  /** The other register has told how it went. */
  resolveAck(correlationId: unknown, isPrinted = true): void {
    const job = this.#find(correlationId);
    if (!job) return;
    this.#drop(job);
    this.#changed();
    if (isPrinted) this.#options.onPrinted?.(job);
    else this.#options.onGivenUp?.(job, 'failed');
  }

  onPeerAvailable(deviceId: string): void {
    this.#purge();
    for (const job of [...this.#jobs]) if (job.targetDeviceId === deviceId) this.#send(job.correlationId);
  }

  onHubAvailable(): void {
    this.#purge();
    this.#sendAll();
  }

  /** Takes up what the last run left behind. */
  async restaurer(): Promise<void> {
    const { storage, now } = this.#options;
    const [jobs, printed] = await Promise.all([storage.chargerFile(), storage.chargerImprimes()]);
    const known = new Set(this.#printed.map(({ jobId }) => jobId));
    const stored = printed.filter((job) => job?.jobId && !known.has(job.jobId) && now() - job.le < DAY);
    this.#printed = [...stored, ...this.#printed].sort((a, b) => a.le - b.le).slice(-MOST_PRINTED);
    for (const job of jobs) {
      if (!job?.jobId || !job.message || this.#jobs.some(({ jobId }) => jobId === job.jobId)) continue;
      const correlationId = ++this.#lastCorrelationId;
      this.#jobs.push({ ...job, correlationId, message: { ...job.message, correlationId } });
    }
    this.#purge();
    this.#changed();
    this.#sendAll();
  }

  /** Prints for another register, once, and answers on the link that asks: the one that asked first may be gone. */
  async handlePrintJob(frame: MeshFrame, link: { readonly send: Send }): Promise<void> {
    const { correlationId, sourceDeviceId = null } = frame;
    const jobId = typeof frame.jobId === 'string' && frame.jobId ? frame.jobId : null;
    const running = jobId ? this.#printing.get(jobId) : undefined;
    const { success, error } = await (running ?? this.#printOnce(jobId, frame));
    try {
      link.send({
        type: 'PRINT_RESULT',
        correlationId,
        jobId,
        sourceDeviceId,
        success,
        error: success ? null : (error ?? null),
      });
    } catch (reason) {
      console.warn('[MultiCaisse] Échec envoi PRINT_RESULT:', messageOf(reason));
    }
  }

  /** Tells the other registers which printers hang on this one. */
  publishLocalPrinters(): void {
    const deviceId = this.#options.getDeviceId();
    if (!deviceId || !this.#options.canSend()) return;
    try {
      for (const data of this.#options.listPrinters(deviceId))
        this.#options.send({
          type: 'EVENT',
          eventType: 'IMPRIMANTE_UPDATED',
          data,
          timestamp: this.#options.now(),
        });
    } catch (error) {
      console.warn('[MultiCaisse] Erreur publication imprimantes locales:', messageOf(error));
    }
  }

  #printOnce(jobId: string | null, frame: MeshFrame): Promise<PrintOutcome> {
    if (!jobId) return this.#print(frame, async () => {});
    const known = this.#printed.find((job) => job.jobId === jobId);
    if (known?.enCours)
      return Promise.resolve({ success: false, error: 'Interrompu pendant son impression' });
    if (known) return Promise.resolve({ success: true });
    const printing = this.#printNoted(jobId, frame).finally(() => this.#printing.delete(jobId));
    this.#printing.set(jobId, printing);
    return printing;
  }

  /** What a restart finds begun may have been printed: only people can tell. */
  async #printNoted(jobId: string, frame: MeshFrame): Promise<PrintOutcome> {
    const begin = () => this.#note({ jobId, le: this.#options.now(), enCours: true });
    const result = await this.#print(frame, begin);
    // Before the answer: a lost one brings the job back, perhaps after a restart here.
    if (result.success) await this.#note({ jobId, le: this.#options.now() });
    else if (this.#printed.some((job) => job.jobId === jobId)) await this.#note(null, jobId);
    return result;
  }

  #note(job: PrintedJob | null, jobId = job?.jobId): Promise<void> {
    const others = this.#printed.filter(
      (other) => other.jobId !== jobId && this.#options.now() - other.le < DAY,
    );
    this.#printed = [...others, ...(job ? [job] : [])].slice(-MOST_PRINTED);
    return this.#options.storage.sauverImprimes(this.#printed);
  }

  async #print(
    { imprimanteId, kind, content, copies }: MeshFrame,
    begin: () => Promise<void>,
  ): Promise<PrintOutcome> {
    const job = {
      imprimanteId: String(imprimanteId ?? ''),
      kind: String(kind ?? 'ticket') as PrintJobKind,
      content: String(content ?? ''),
      copies: Number(copies ?? 1),
    };
    try {
      return await this.#options.print(job, begin);
    } catch (error) {
      return { success: false, error: messageOf(error, 'Erreur impression locale') };
    }
  }

  #find(correlationId: unknown): Job | undefined {
    return this.#jobs.find((job) => job.correlationId === correlationId);
  }

  #sendAll(): void {
    for (const { correlationId } of [...this.#jobs]) this.#send(correlationId);
  }

  /** A slip that has waited for its register says what is still wanted. */
  #renew(): void {
    const { renew } = this.#options;
    if (!renew || this.#jobs.length === 0) return;
    const renewed = new Map(renew(this.#jobs).map((job) => [job.jobId, job]));
    const isChanged = this.#jobs.some((job) => renewed.get(job.jobId) !== job);
    for (const job of [...this.#jobs]) if (!renewed.has(job.jobId)) this.#drop(job);
    this.#jobs = this.#jobs.map((job) => ({ ...job, ...renewed.get(job.jobId) }));
    if (isChanged) this.#changed();
  }

  /** A job that has left stays until its result comes. One that was printed is only answered, whatever it says now. */
  #send(correlationId: number): boolean {
    this.#renew();
    const job = this.#find(correlationId);
    if (!job) return false;
    const { sendTo, sendToHub } = this.#options;
    return sendTo(job.targetDeviceId, job.message) || (sendToHub?.(job.message) ?? false);
  }

  #drop({ correlationId }: Job): void {
    clearTimeout(this.#notices.get(correlationId));
    this.#notices.delete(correlationId);
    this.#jobs = this.#jobs.filter((job) => job.correlationId !== correlationId);
  }

  #purge(): void {
    const { now, wantedSince = ({ creeLe }) => creeLe } = this.#options;
    const expired = this.#jobs.filter(
      (job) => now() - (wantedSince(job, this.#jobs) || 0) >= (WORTH_MS[job.kind] ?? DAY),
    );
    if (expired.length === 0) return;
    for (const job of expired) {
      const { correlationId, kind, targetDeviceId, contexte = null } = job;
      this.#drop(job);
      this.#options.onGivenUp?.(job, 'expired');
      if (kind !== 'drawer')
        this.#options.emit('printResult', {
          correlationId,
          success: false,
          expired: true,
          kind,
          targetDeviceId,
          contexte,
        });
    }
    this.#changed();
  }

  #changed(): void {
    this.#saving = this.#options.storage.sauverFile(
      // A drawer that opens after a restart startles whoever stands there.
      this.#jobs.filter(({ kind }) => kind !== 'drawer').map(({ correlationId: _own, ...stored }) => stored),
    );
    if (this.#jobs.length === 0) {
      this.#endExpiry?.();
      this.#endExpiry = undefined;
    } else this.#endExpiry ??= steadyInterval(() => this.#purge(), EXPIRY_SECONDS);
  }
}
