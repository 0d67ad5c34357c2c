import { platform } from '../../platform/platform';
import type { TcpSocket } from '../../platform/Tcp';
import { wait } from '../../platform/time/wait';
import { TpeError } from '../TpeError';
import { TpeLogService } from '../TpeLogService';
import { extractMessages, frameMessage, isTooLong, joined } from './frames';
import { noteMessage } from './noteMessage';
import { parseXml } from './parseXml';
import {
  extractCardServiceResponse,
  extractServiceResponse,
  type OpiCardServiceResponse,
  type OpiServiceResponse,
} from './readMessages';

type Answer = OpiCardServiceResponse | OpiServiceResponse;

type Request = {
  readonly isPayment: boolean;
  readonly resolve: (answer: Answer) => void;
  readonly reject: (error: Error) => void;
  /** Only then can an answer, or the end of the connection, be meant for it. */
  isSent: boolean;
  timer?: ReturnType<typeof setTimeout>;
};

/** The terminal wants this time between its answer and the next request. */
const REST = 5500;
const OPENING = 10_000;

const NO_ANSWER_IN_TIME = 'Timeout : pas de réponse du PINpad';
const CLOSED_WITHOUT_ANSWER = 'PINpad a fermé la connexion sans répondre';

/** The register's requests to the terminal: one at a time, each on a connection of its own. */
export class OpiChannel0 {
  readonly #target: () => { readonly ipAddress: string; readonly port: number };
  readonly #onCardAnswer: (answer: OpiCardServiceResponse) => void;
  #socket: TcpSocket | null = null;
  #request: Request | null = null;
  #lastAnswer = Number.NEGATIVE_INFINITY;
  #reached: string | undefined;

  constructor(
    target: () => { readonly ipAddress: string; readonly port: number },
    onCardAnswer: (answer: OpiCardServiceResponse) => void,
  ) {
    this.#target = target;
    this.#onCardAnswer = onCardAnswer;
  }

  /** A request waits to be sent, or for its answer. */
  get isBusy(): boolean {
    return this.#request !== null;
  }

  /** The address behind the terminal's name; none before the first connection. */
  get reachedAddress(): string | undefined {
    return this.#reached;
  }

  /** Takes the place of the request before it, which fails; if that one still waited, it's never sent. */
  ask(xml: string, timeout: number, isPayment = false): Promise<Answer> {
    this.fail('Requête annulée par une nouvelle requête');
    return new Promise((resolve, reject) => {
      const request: Request = { isPayment, resolve, reject, isSent: false };
      this.#request = request;
      this.#send(request, xml, timeout).catch((error) => {
        if (request === this.#request) this.#lose(error.message);
      });
    });
  }

  /** Sends at once and waits for no answer. */
  async tell(xml: string): Promise<void> {
    await this.#open();
    await this.#write(xml);
  }

  /** Ends the request under way: what became of it can't be known. */
  fail(message: string): void {
    const request = this.#end();
    request?.reject(new TpeError(message, { answerLost: request.isPayment && request.isSent }));
  }

  /** The terminal can't be reached, or says nothing. Of a payment that it had, it may tell later. */
  #lose(message: string): void {
    const request = this.#end();
    const isUnanswered = request?.isSent ?? false;
    const answerLost = isUnanswered && request?.isPayment;
    request?.reject(new TpeError(message, { isUnanswered, answerLost, isSilent: !answerLost }));
  }

  /** Ends the request under way: nobody waits for what becomes of it. */
  cancel(errorFor: (answerLost: boolean) => TpeError): void {
    const request = this.#end();
    request?.reject(errorFor(request.isPayment && request.isSent));
  }

  /** Ends the connection without a word, whatever may still come on it. */
  drop(): void {
    this.#socket?.listen({});
    this.#socket?.destroy();
    this.#socket = null;
  }

  /** As new: the terminal needs no rest then, and its address isn't known. */
  reset(): void {
    this.fail('Connexion fermée');
    this.drop();
    this.#lastAnswer = Number.NEGATIVE_INFINITY;
    this.#reached = undefined;
  }

  #end(): Request | null {
    const request = this.#request;
    clearTimeout(request?.timer);
    this.#request = null;
    return request;
  }

  async #send(request: Request, xml: string, timeout: number): Promise<void> {
    const rest = this.#lastAnswer + REST - performance.now();
    if (rest > 0) {
      const seconds = Math.round(rest / 1000);
      TpeLogService.info('NexiOPI:sendAndWait', `Attente T4 OPI: ${seconds}s avant prochaine requête`);
      await wait(rest);
      if (request !== this.#request) return;
    }
    await this.#open();
    if (request !== this.#request) return;
    request.isSent = true;
    request.timer = setTimeout(() => this.#lose(NO_ANSWER_IN_TIME), timeout);
    await this.#write(xml);
  }

  async #write(xml: string): Promise<void> {
    if (!this.#socket) throw new Error('Channel 0 non disponible après connexion');
    noteMessage('tx0', xml);
    await this.#socket.write(frameMessage(xml));
  }

  #open(): Promise<void> {
    this.drop();
    const { ipAddress, port } = this.#target();
    const socket = platform.tcp.connect({ host: ipAddress, port });
    this.#socket = socket;
    let received: Uint8Array = new Uint8Array();
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error('Timeout connexion Channel 0')), OPENING);
      socket.listen({
        connect: () => {
          clearTimeout(timer);
          this.#reached = socket.remoteAddress;
          TpeLogService.info('NexiOPI:connect', `Channel 0 connecté (${ipAddress}:${port})`);
          resolve();
        },
        data: (bytes) => {
          const { messages, remaining } = extractMessages(joined(received, bytes));
          received = remaining;
          for (const xml of messages) this.#hear(xml);
          if (!isTooLong(received)) return;
          TpeLogService.warn('NexiOPI:channel0', 'Message trop long, connexion fermée');
          socket.destroy();
        },
        error: (error) => {
          clearTimeout(timer);
          TpeLogService.error('NexiOPI:channel0', `Erreur: ${error.message}`);
          reject(error);
          if (this.#socket !== socket) return;
          this.#socket = null;
          if (this.#request?.isSent) this.#lose(error.message);
        },
        close: () => {
          TpeLogService.info('NexiOPI:channel0', 'Socket fermé');
          if (this.#socket !== socket) return;
          this.#socket = null;
          if (this.#request?.isSent) this.#lose(CLOSED_WITHOUT_ANSWER);
        },
      });
    });
  }

  #hear(xml: string): void {
    noteMessage('rx0', xml);
    const document = parseXml(xml);
    if (!document) TpeLogService.warn('NexiOPI:channel0', 'Message XML invalide');
    const cardAnswer = extractCardServiceResponse(document);
    const answer = cardAnswer ?? extractServiceResponse(document);
    if (!answer) return;
    const kind = cardAnswer ? 'CardServiceResponse' : 'ServiceResponse';
    TpeLogService.info('NexiOPI:response', `${kind}: ${answer.overallResult} (${answer.requestType})`);
    this.#lastAnswer = performance.now();
    if (this.#request?.isSent) this.#end()?.resolve(answer);
    if (cardAnswer) this.#onCardAnswer(cardAnswer);
  }
}
