/*
 * Publishes and browses services over one shared Bonjour instance, opened for the machine's
 * current address. Each search or announcement is a task in a set that outlives the instance: when
 * the regular look finds another address, the instance is destroyed and the tasks are started on a
 * new one. Starting, ending and moving tasks pass through one queue. A search collects its news in
 * a list of its own, from which next() hands them out one by one.
 */
import { networkInterfaces } from 'node:os';
import Bonjour from 'bonjour-service';
import { RpcTarget } from 'capnweb';
import { createQueue } from '../src/platform/createQueue';
import type { Announcement, FoundService } from '../src/platform/Discovery';
import type { DeviceApi, DeviceSearch } from '../src/platform/link/DeviceApi';
import type { Holdings } from './Holdings';
import { lanAddress } from './lanAddress';
import type { OwnAddress } from './OwnAddress';

/** A pulled adapter takes the subscriptions with it: how soon they are made anew. */
const LOOK_MS = 5000;

/**
 * start can come several times, once for each new network and with no stop between them; stop
 * comes when the task ends, even if no network was ever there to start it on.
 */
type Task = { start(network: Network): void; stop(): Promise<void> };
type Network = { readonly bonjour: Bonjour; readonly address: string };

/** Announces and finds services on the local network, whatever becomes of the machine's adapters. */
export class DiscoveryService extends RpcTarget implements Readonly<DeviceApi['discovery']> {
  readonly #holdings: Holdings;
  readonly #own: OwnAddress;
  readonly #adapter: string | undefined;
  readonly #tasks = new Set<Task>();
  /**
   * Undefined while no task runs or the machine has no address; tasks then wait in #tasks until
   * #open starts them.
   */
  #network: Network | undefined;
  #look: NodeJS.Timeout | undefined;
  readonly #queue = createQueue();

  constructor(holdings: Holdings, own: OwnAddress, adapter?: string) {
    super();
    this.#holdings = holdings;
    this.#own = own;
    this.#adapter = adapter;
  }

  async search(type: string): Promise<DeviceSearch> {
    const search = new OpenSearch(type);
    // The function that ends the task exists only once it is registered; until then the search's
    // own empty one stands in.
    search.ended = await this.#run(search);
    return search;
  }

  async announce(announcement: Announcement): Promise<Disposable> {
    const end = await this.#run(new Offer(announcement));
    return new Standing(end);
  }

  async #run(task: Task): Promise<() => Promise<void>> {
    // One timer serves all tasks. With unref it doesn't keep the process alive by itself.
    this.#look ??= setInterval(() => this.#lookAround(), LOOK_MS).unref();
    await this.#inTurn(async () => {
      this.#tasks.add(task);
      // #open starts all tasks in the set, this one included, so a second start here would publish
      // or browse twice. Without an address it starts none, and a later look tries again.
      if (this.#network) task.start(this.#network);
      else this.#open();
    });
    // Whichever comes first, the caller or the end of the page, ends the task; Holdings forgets
    // the function then, so a second call does nothing.
    return this.#holdings.hold(() =>
      this.#inTurn(async () => {
        this.#tasks.delete(task);
        // Stopped while the instance still lives, because an offer withdraws its name through it.
        await task.stop();
        if (this.#tasks.size === 0) this.#close();
      }),
    );
  }

  /** A name that is withdrawn and announced again at the same time would vanish. */
  #inTurn(change: () => Promise<void>): Promise<void> {
    // Errors end in the log, so this promise doesn't reject: callers may drop it with void, and
    // search and announce resolve even if a start has thrown.
    return this.#queue(change).catch((error) => console.error(error));
  }

  #lookAround(): void {
    // Two undefined values are equal as well, so a machine without an adapter queues nothing.
    // Pulling the adapter makes the address undefined and closes the network; plugging it in again
    // makes them differ once more and opens a new one.
    if (this.#network?.address === this.#address()) return;
    void this.#inTurn(async () => {
      this.#network?.bonjour.destroy();
      this.#network = undefined;
      if (this.#tasks.size > 0) this.#open();
    });
  }

  #address(): string | undefined {
    return this.#own.network ?? lanAddress(networkInterfaces(), this.#adapter);
  }

  #open(): void {
    const address = this.#address();
    if (!address) return;
    this.#network = { address, bonjour: openBonjour(address) };
    // Earlier tasks are started anew here, which is how they survive a change of address.
    for (const task of this.#tasks) task.start(this.#network);
  }

  #close(): void {
    clearInterval(this.#look);
    this.#look = undefined;
    this.#network?.bonjour.destroy();
    this.#network = undefined;
  }
}

function openBonjour(address: string): Bonjour {
  const complain = (error: Error) => console.warn(`Discovery on ${address}:`, error.message);
  // Bound to its own address alone it would hear nothing. The types know neither.
  const bonjour = new Bonjour({ interface: address, bind: '0.0.0.0' } as object, complain);
  const { mdns } = (bonjour as unknown as { server: { mdns: NodeJS.EventEmitter } }).server;
  // Node throws an 'error' event that has no listener, and that could end the process.
  mdns.on('error', complain);
  return bonjour;
}

class Offer implements Task {
  readonly #announcement: Announcement;
  #service: ReturnType<Bonjour['publish']> | undefined;

  constructor(announcement: Announcement) {
    this.#announcement = announcement;
  }

  start({ bonjour, address }: Network): void {
    const { name, type, port, txt } = this.#announcement;
    // Cloned machines share their host name.
    const host = `${name.toLowerCase().replaceAll(/[^a-z0-9]+/g, '-')}.local`;
    // 'Quillora R3' gets the host 'quillora-r3.local'. The A record below must carry the same
    // name, or the host would lead to no address.
    const service = bonjour.publish({ name, type, port, txt, host, disableIPv6: true });
    // It would name every address of the machine, those of its containers too.
    const all = service.records.bind(service);
    service.records = () => [
      ...all().filter((record) => record.type !== 'A'),
      { name: host, type: 'A', ttl: 120, data: address },
    ];
    this.#service = service;
  }

  stop(): Promise<void> {
    return new Promise((resolve) => {
      // An offer that never had a network has no service to withdraw. It must resolve all the
      // same, or the queued end would never finish.
      if (!this.#service?.stop) resolve();
      else this.#service.stop(() => resolve());
    });
  }
}

/**
 * The caller's handle on an announcement. Disposing can't be awaited, so it only sets the
 * withdrawal going.
 */
class Standing extends RpcTarget implements Disposable {
  readonly #end: () => Promise<void>;

  constructor(end: () => Promise<void>) {
    super();
    this.#end = end;
  }

  [Symbol.dispose](): void {
    void this.#end();
  }
}

type News = NonNullable<Awaited<ReturnType<DeviceSearch['next']>>>;

/**
 * Turns the browser's events into answers to next(): #tell adds to the list and wakes whoever
 * waits. The list and the end flag stay when the browser is replaced, so a change of network
 * doesn't end the search.
 */
class OpenSearch extends RpcTarget implements DeviceSearch, Task {
  ended = async () => {};
  readonly #type: string;
  readonly #waiting: News[] = [];
  #browser: ReturnType<Bonjour['find']> | undefined;
  #isOver = false;
  /**
   * Resolves the promise that next() sleeps on. There is room for one sleeper, so next() is to be
   * called again only after it has answered.
   */
  #wake = () => {};

  constructor(type: string) {
    super();
    this.#type = type;
  }

  start({ bonjour }: Network): void {
    // A changed text, port or host is told as found again under the same name, so the receiver has
    // to replace what it knew.
    const found = (service: Found) => this.#tell({ found: asFound(service) });
    this.#browser = bonjour.find({ type: this.#type }, found);
    this.#browser.on('txt-update', found);
    this.#browser.on('srv-update', found);
    this.#browser.on('down', ({ name }) => this.#tell({ gone: name }));
  }

  async stop(): Promise<void> {
    this.#browser?.stop();
    // Set before waking, or next() would find nothing new and go back to sleep.
    this.#isOver = true;
    this.#wake();
  }

  #tell(news: News): void {
    this.#waiting.push(news);
    this.#wake();
  }

  async next(): Promise<News | null> {
    while (this.#waiting.length === 0) {
      // Asked only when the list is empty, so news that came before the end is still handed out
      // before the null.
      if (this.#isOver) return null;
      await new Promise<void>((wake) => {
        this.#wake = wake;
      });
    }
    return this.#waiting.shift()!;
  }

  [Symbol.dispose](): void {
    void this.ended();
  }
}

type Found = Parameters<NonNullable<Parameters<Bonjour['find']>[1]>>[0];

function asFound(service: Found): FoundService {
  const { name, host, port, addresses = [] } = service;
  // The package's own reading loses empty values.
  const { rawTxt = [] } = service as unknown as { rawTxt?: Uint8Array[] };
  const txt = rawTxt.map((entry) => {
    // Only the first '=' divides: 'a=b=c' gives the key 'a' and the value 'b=c', and 'place='
    // keeps its empty value. Of two entries with the same key the later one wins.
    const [key = '', ...value] = Buffer.from(entry).toString().split('=');
    return [key, value.join('=')] as const;
  });
  return { name, host, port, addresses, txt: Object.fromEntries(txt) };
}
