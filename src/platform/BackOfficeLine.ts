export type LineEvents = {
  readonly opened: () => void;
  readonly message: (text: string) => void;
  /** The last event of every line that wasn't closed here, also of one that never opened. */
  readonly closed: () => void;
};

export interface Line {
  /** A message that can't be sent is lost; the line then closes. */
  send(text: string): void;
  /** Nothing is heard of it afterwards. */
  close(): void;
}

/** A standing connection on which the back office speaks first. It leads to that of the installation and nowhere else. */
export interface BackOfficeLine {
  open(events: LineEvents): Line;
}
