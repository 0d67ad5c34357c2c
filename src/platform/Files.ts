export type FileEntry = {
  readonly name: string;
  /** The full path. */
  readonly path: string;
  readonly isFolder: boolean;
  readonly size: number;
  readonly modified: Date;
};

export type Download = {
  readonly url: string;
  /** The file to write; it is there only after an answer of the kind 2xx that came whole. */
  readonly path: string;
  readonly headers?: Readonly<Record<string, string>>;
  /** Hears the bytes received and their total, 0 when the sender didn't tell. */
  readonly onProgress?: (received: number, total: number) => void;
};

/** The register's own files, by full path; every path outside its folders is refused. */
export interface Files {
  /** What the register must keep. */
  readonly documents: string;
  /** What can be fetched or made again. */
  readonly caches: string;
  /** What people may copy away, such as backups. */
  readonly external: string;
  /** What is saved for the user, among the user's own downloads; made when it is first needed. */
  readonly downloads: string;

  list(folder: string): Promise<FileEntry[]>;
  stat(path: string): Promise<FileEntry>;
  exists(path: string): Promise<boolean>;
  read(path: string): Promise<Uint8Array>;
  /** Leaves the old file or the new one, never a part. */
  write(path: string, content: string | Uint8Array): Promise<void>;
  /** Deletes a file, or a folder with all that it holds. */
  delete(path: string): Promise<void>;
  /** Makes a folder and those above it. */
  makeFolder(path: string): Promise<void>;
  /** Answers the status, whatever it is, and the file's SHA-256 in lower-case hexadecimal if it was written. */
  download(download: Download): Promise<{ readonly status: number; readonly sha256: string | null }>;
}
