/** What a machine tells the others on its network of a service that it offers. */
export type Announcement = {
  /** Known by this name alone: a second one under it is refused. */
  readonly name: string;
  /** Without underscore, such as "printer"; always over TCP. */
  readonly type: string;
  readonly port: number;
  readonly txt: Readonly<Record<string, string>>;
};

export type FoundService = Omit<Announcement, 'type'> & {
  readonly host: string;
  readonly addresses: readonly string[];
};

export type DiscoveryEvents = {
  readonly found: (service: FoundService) => void;
  /** Said by the one who leaves; a machine that lost its power says nothing. */
  readonly gone?: (name: string) => void;
  readonly error?: (error: Error) => void;
};

/** Who offers what on the local network. */
export interface Discovery {
  /** Asks who is there, and hears of those who come later. Only a new search asks again. Returns its end. */
  search(type: string, events: DiscoveryEvents): () => void;
  /** Stands until the returned function withdraws it, also over a restart of the device. */
  announce(announcement: Announcement): Promise<() => Promise<void>>;
}
