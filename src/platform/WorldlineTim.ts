/** A file in which the terminal's SDK keeps its own log. */
export type NativeLogFile = {
  readonly name: string;
  /** In bytes. */
  readonly size: number;
  /** The part of the SDK that wrote it. */
  readonly source: string;
  readonly path: string;
};

/** The SDK of the Worldline terminals, which only their maker's hardware has. */
export interface WorldlineTim {
  getLogFiles?(): Promise<readonly NativeLogFile[] | null>;
  /** Writes a text among the machine's downloads, and answers its path. */
  saveToDownloads?(fileName: string, text: string): Promise<string>;
  /** Answers how many files it deleted. */
  clearNativeLogs?(): Promise<number | null>;
}
