import type { PlainReading } from './PlainReading';

export type FileEntry = {
  readonly name: string;
  /** The full path. */
  readonly path: string;
  readonly isFolder: boolean;
  readonly size: number;
  readonly modified: Date;
};

/** A stick, a card or an external disk that the machine has mounted. */
export type Volume = {
  readonly path: string;
  /** What its owner called it, if anything. */
  readonly label: string | null;
  /** A folder on it that belongs to the register, on machines that give one; it may be all that can be written. */
  readonly ownFolder: string | null;
};

/** A piece of a document: as it stands, the rows that are found as an array, or how many were under this name. */
export type DocumentPart =
  string | { readonly name: string; readonly rows: PlainReading } | { readonly countOf: string };

/** A long text, piece by piece. Each piece is there when the call returns, for work that can't wait. */
interface TextFile {
  /** Null after the last one. */
  next(): string | null;
  close(): void;
}

export type Upload = {
  readonly url: string;
  readonly headers?: Readonly<Record<string, string>>;
  /** One after the other: texts, and files or what follows a place in them. */
  readonly content: readonly (string | { readonly path: string; readonly from?: number })[];
};

/** The register's own disk must keep room for its sales. */
export const NO_ROOM = 'Too little room would be left on the disk of the register';

/** What a failure says for want of room: this one, SQLite or a file. Only its text crosses the link between page and device. */
export const DISK_IS_FULL = new RegExp(`${NO_ROOM}|disk is full|ENOSPC`);

export type Download = {
  readonly url: string;
  /** Sent by POST if there is one. */
  readonly body?: string;
  /** The file to write; it is there only after an answer of the kind 2xx that came whole. */
  readonly path: string;
  readonly headers?: Readonly<Record<string, string>>;
  /** In bytes: a longer answer fails, and nothing of it stays. Without it only the disk sets an end. */
  readonly largest?: number;
  /** Hears the bytes received and their total, 0 when the sender didn't tell. Whoever throws ends the download. */
  readonly onProgress?: (received: number, total: number) => void;
};

/** The register's own files and those on mounted volumes, by full path; every other path is refused. */
export interface Files {
  /** What the register must keep. */
  readonly documents: string;
  /** What can be fetched or made again. */
  readonly caches: string;
  /** What people may copy away, such as backups. */
  readonly external: string;
  /** What is saved for the user, among the user's own downloads; made when it is first needed. */
  readonly downloads: string;

  volumes(): Promise<readonly Volume[]>;
  list(folder: string): Promise<FileEntry[]>;
  stat(path: string): Promise<FileEntry>;
  exists(path: string): Promise<boolean>;
  read(path: string): Promise<Uint8Array>;
  /** For files that needn't fit into the memory. */
  stream(path: string): Promise<ReadableStream<Uint8Array>>;
  openText(path: string): Promise<TextFile>;
  /** Leaves the old file or the new one, never a part. */
  write(path: string, content: string | Uint8Array): Promise<void>;
  /**
   * Writes a document with records of the database, all as they are at one moment, while the register goes on.
   * Answers how many there are, by name.
   */
  writeRecords(path: string, parts: readonly DocumentPart[]): Promise<Readonly<Record<string, number>>>;
  /** Deletes a file, or a folder with all that it holds. */
  delete(path: string): Promise<void>;
  /** Makes a folder and those above it. */
  makeFolder(path: string): Promise<void>;
  /** By POST; answers whatever the other side says. */
  send(upload: Upload): Promise<{ readonly status: number; readonly text: string }>;
  /** Answers the status, whatever it is, with what a refusal says, and the file's SHA-256 in lower-case hexadecimal if it was written. */
  download(
    download: Download,
  ): Promise<{ readonly status: number; readonly sha256: string | null; readonly refusal?: string }>;
}
