import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { listenAgain } from '../listenAgain';
import { FramedLine } from './FramedLine';

export type Charge = {
  /** Such as "CardPayment" or "PaymentRefund". */
  readonly type: string;
  readonly amount: string;
  readonly currency: string;
  readonly reference: string;
};

/** What becomes of a payment: the guest pays, or the bank or the line are against it. */
export type Fate =
  | 'paid'
  /** The register's request is lost on its way. */
  | 'request lost'
  /** The card is charged, and the connection breaks before the register hears of it. */
  | 'answer lost'
  /** The card is charged, and the register never hears of it on a connection that stays. */
  | 'silence'
  | { readonly declined: string }
  /** There is no more than this on the card. */
  | { readonly part: string };

export type PinPadOptions = {
  readonly host?: string;
  readonly port?: number;
  /** Where the register listens for the pad; unless given not 4102, which a register in use may hold everywhere. */
  readonly registerPort?: number;
  /** Asked for each payment while the pad waits for the card; the signal tells that the register gave it up. */
  readonly guest?: (payment: Omit<Charge, 'reference'>, aborted: AbortSignal) => Fate | Promise<Fate>;
};

const attribute = (xml: string, name: string) => new RegExp(`\\s${name}="([^"]*)"`).exec(xml)?.[1] ?? '';
const lines = (texts: readonly string[]) => texts.map((text) => `<TextLine>${text}</TextLine>`).join('');

/** A card terminal that speaks to a register as a Nexi PIN pad does, with guests that a test or a person plays. */
export async function startPinPad({
  host = '127.0.0.1',
  port = 0,
  registerPort = 4112,
  guest = () => 'paid',
}: PinPadOptions = {}) {
  const pad = {
    guest,
    /** Whether the pad can tell its last transaction. */
    remembers: true,
    /** Whether it names its transactions. */
    namesReferences: true,
    /** What becomes of an answer to a payment on its way to the register. */
    garble: (answer: string) => answer,
    address: { host, port },
    /** By which a register finds this pad. */
    settings: () => ({
      nexi_ip_address: host,
      nexi_port: `${pad.address.port}`,
      nexi_port_channel1: `${registerPort}`,
    }),
    /** What the guests' cards were really charged. */
    charges: [] as Charge[],
    /** Everything that registers sent, as it came. */
    requests: [] as string[],
    /** What registers answered to the pad's own requests. */
    answers: [] as string[],
    show,
    print,
    /** Sends a request of the pad's own to the register. */
    ask,
    /** Breaks every connection; a guest at the pad goes on. */
    cutLines,
    /** Takes the pad off the network, and back. */
    leave: close,
    comeBack,
    close,
  };
  const sockets = new Set<Socket>();
  let register: FramedLine | null = null;
  let registerHost = '';
  /** The register that the pad's own line goes to. */
  let heardBy = '';
  let registerName = '';
  let lastAnswer = '';
  let receipts: readonly (readonly [type: string, texts: readonly string[]])[] = [];
  let running = new AbortController();
  let isPaying = false;

  function keep(socket: Socket): Socket {
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
    return socket;
  }

  async function ask(xml: string): Promise<string | null> {
    if (!register?.isOpen || heardBy !== registerHost) {
      register?.hangUp();
      heardBy = registerHost;
      const socket = keep(connect({ host: registerHost, port: registerPort, localAddress: host }));
      register = new FramedLine(socket);
      await new Promise((resolve) => socket.once('connect', resolve).once('close', resolve));
      if (!register.isOpen) return null;
    }
    const answer = await register.ask(xml);
    if (answer) pad.answers.push(answer);
    return answer;
  }

  const output = (target: string, texts: readonly string[], more = '') =>
    ask(
      `<DeviceRequest WorkstationID="${registerName}" RequestID="${pad.answers.length + 1}" RequestType="Output"><Output OutDeviceTarget="${target}"${more}>${lines(texts)}</Output></DeviceRequest>`,
    );

  async function show(...texts: string[]): Promise<void> {
    await output('CashierDisplay', texts);
  }

  async function print(type: string, ...texts: string[]): Promise<void> {
    await output('Printer', texts, ` TicketType="${type}"`);
  }

  const answerTo = (request: string, result: string, content = '') => {
    const kind = request.includes('<CardServiceRequest') ? 'CardServiceResponse' : 'ServiceResponse';
    const header = ['WorkstationID', 'RequestID', 'RequestType']
      .map((name) => `${name}="${attribute(request, name)}"`)
      .join(' ');
    return `<${kind} ${header} OverallResult="${result}"><Terminal TerminalID="T0042" STAN="17"/>${content}</${kind}>`;
  };

  async function pay(request: string, line: FramedLine): Promise<void> {
    const [, amount = ''] = /<TotalAmount[^>]*>([^<]*)</.exec(request) ?? [];
    const payment = {
      type: attribute(request, 'RequestType'),
      amount,
      currency: attribute(request, 'Currency'),
    };
    running = new AbortController();
    const { signal } = running;
    const aborted = once(signal, 'abort').then((): Fate => ({ declined: 'Aborted' }));
    await show('Présentez la carte', `${payment.currency} ${amount}`);
    isPaying = true;
    const fate = await Promise.race([aborted, pad.guest(payment, signal)]);
    isPaying = false;
    if (fate === 'request lost') return line.hangUp();
    if (typeof fate === 'object' && 'declined' in fate) {
      const isAborted = fate.declined === 'Aborted';
      const diagnosis = isAborted ? '' : `<Diagnosis HostDeclineReason="${fate.declined}"/>`;
      lastAnswer = answerTo(request, isAborted ? 'Aborted' : 'Failure', diagnosis);
      return line.send(lastAnswer);
    }
    const reference = pad.namesReferences ? `X${Date.now().toString(36)}${pad.charges.length + 1}` : '';
    const paid = typeof fate === 'object' ? fate.part : amount;
    pad.charges.push({ ...payment, amount: paid, reference });
    lastAnswer = answerTo(
      request,
      'Success',
      `<Tender LanguageCode="fr"><TotalAmount Currency="${payment.currency}">${paid}</TotalAmount><Authorisation ApprovalCode="A${pad.charges.length}" CardCircuit="VISA" MaskedCardNumber="************4242" TrxReferenceNumber="${reference}"/></Tender>`,
    );
    if (fate === 'answer lost') return line.hangUp();
    if (fate === 'silence') return;
    receipts = [
      ['MerchantReceipt', ['COMMERCANT', `${payment.currency} ${amount}`, reference]],
      ['CustomerReceipt', ['CLIENT', `${payment.currency} ${amount}`, 'Merci']],
    ];
    for (const [type, texts] of receipts) await print(type, ...texts);
    line.send(pad.garble(lastAnswer));
  }

  function reconciliation(): string {
    const total = pad.charges
      .reduce(
        (sum, { type, amount }) => (type === 'CardPayment' ? sum + Number(amount) : sum - Number(amount)),
        0,
      )
      .toFixed(2);
    return `<Reconciliation><ShiftNumber>1</ShiftNumber><Status>Closed</Status><CircuitTotals><CircuitTotal CardCircuit="VISA" NumberOfPayments="${pad.charges.length}" Acquirer="Banque"><TotalAmount Currency="${pad.charges[0]?.currency ?? 'CHF'}">${total}</TotalAmount></CircuitTotal></CircuitTotals></Reconciliation>`;
  }

  async function hear(request: string, line: FramedLine): Promise<void> {
    pad.requests.push(request);
    registerName = attribute(request, 'WorkstationID');
    const type = attribute(request, 'RequestType');
    switch (type) {
      case 'CardPayment':
      case 'PaymentRefund':
      case 'PaymentReversal':
        return pay(request, line);
      case 'AbortRequest':
        running.abort();
        return line.send(answerTo(request, 'Success'));
      case 'RepeatLastMessage': {
        if (isPaying || !pad.remembers) return line.send(answerTo(request, 'DeviceUnavailable'));
        if (!lastAnswer) return line.send(answerTo(request, 'Failure'));
        const names = ['WorkstationID', 'RequestID', 'RequestType', 'OverallResult'];
        const original = names.map((name) => `${name}="${attribute(lastAnswer, name)}"`).join(' ');
        const [content = ''] = /<Tender.*<\/Tender>|<Diagnosis[^>]*>/.exec(lastAnswer) ?? [];
        return line.send(answerTo(request, 'Success', `${content}<OriginalHeader ${original}/>`));
      }
      case 'TicketReprint':
        for (const [kind, texts] of receipts) await print(kind, ...texts);
        return line.send(answerTo(request, receipts.length > 0 ? 'Success' : 'Failure'));
      case 'Reconciliation':
        return line.send(answerTo(request, 'Success', reconciliation()));
      case 'GetCardCircuits': {
        const circuits = '<CardCircuit DisplayName="Visa">VISA</CardCircuit><CardCircuit>TWINT</CardCircuit>';
        const collection = `<CardCircuitCollection>${circuits}</CardCircuitCollection>`;
        return line.send(answerTo(request, 'Success', collection));
      }
      default:
        return line.send(answerTo(request, 'Success'));
    }
  }

  function cutLines(): void {
    for (const socket of sockets) socket.resetAndDestroy();
  }

  const server = createServer((socket) => {
    const host = socket.remoteAddress ?? '';
    registerHost = host;
    const line: FramedLine = new FramedLine(keep(socket), (request) => {
      // Several registers may share the pad: it answers the one that asks.
      registerHost = host;
      void hear(request, line);
    });
  });
  await comeBack();
  pad.address.port = (server.address() as AddressInfo).port;

  function comeBack(): Promise<void> {
    return listenAgain(server, pad.address.port, host);
  }

  async function close(): Promise<void> {
    server.close();
    for (const socket of sockets) socket.destroy();
    if (server.listening) await once(server, 'close');
  }

  return pad;
}

export type PinPad = Awaited<ReturnType<typeof startPinPad>>;
