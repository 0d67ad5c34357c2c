import type { ApkInstaller } from '../ApkInstaller';
import type { Bluetooth } from '../Bluetooth';
import type { CustomerDisplay } from '../CustomerDisplay';
import type { DatabaseFile } from '../DatabaseFile';
import type { DeviceInformation } from '../DeviceInformation';
import type { Announcement, FoundService } from '../Discovery';
import type { DocumentPart, Download, FileEntry, Files, Upload, Volume } from '../Files';
import type { HttpRequest } from '../HttpClient';
import type { InstallationSettings } from '../InstallationSettings';
import type { KeyValueStore } from '../KeyValueStore';
import type { NfcTag } from '../NfcReader';
import type { Serial } from '../Serial';
import type { UsbPrinters } from '../UsbPrinters';

/**
 * What the device answers to. Every call may cross a socket: functions and objects with methods pass by
 * reference, long content as a stream.
 */
export interface DeviceApi {
  about(): Promise<DeviceAbout>;
  readonly database: Pick<DatabaseFile, 'state' | 'compact' | 'isWhole' | 'ids'>;
  readonly keyValue: KeyValueStore;
  readonly secure: KeyValueStore;
  readonly files: DeviceFiles;
  readonly http: { open(): Promise<DeviceRequest> };
  readonly tcp: {
    connect(host: string, port: number): Promise<DeviceSocket>;
    listen(port: number, callers?: 'anybody' | 'registers'): Promise<DeviceServer>;
  };
  readonly backOffice: { open(): Promise<DeviceLine> };
  readonly discovery: {
    search(type: string): Promise<DeviceSearch>;
    announce(announcement: Announcement): Promise<Disposable>;
  };
  readonly customerDisplay: Pick<CustomerDisplay, 'isSecondaryDisplayAvailable' | 'updateContent'>;
  readonly serial: Serial;
  readonly usbPrinters: UsbPrinters;
  readonly installer: ApkInstaller;
  readonly bluetooth: Bluetooth;
  readonly nfc: {
    state(): Promise<'absent' | 'off' | 'on'>;
    open(prompt: string | null): Promise<DeviceTags>;
  };
}

export type DeviceAbout = {
  readonly information: DeviceInformation;
  readonly settings: InstallationSettings;
  readonly canInstall: boolean;
  readonly folders: Pick<Files, 'documents' | 'caches' | 'external' | 'downloads'>;
};

export type Bytes = ReadableStream<Uint8Array>;

export interface DeviceFiles {
  volumes(): Promise<readonly Volume[]>;
  list(folder: string): Promise<FileEntry[]>;
  stat(path: string): Promise<FileEntry>;
  exists(path: string): Promise<boolean>;
  read(path: string): Promise<Bytes>;
  /** Answers the key by which plain requests ask for the pieces. */
  openText(path: string): Promise<number>;
  closeText(key: number): Promise<void>;
  write(path: string, content: Bytes): Promise<void>;
  writeRecords(path: string, parts: readonly DocumentPart[]): Promise<Record<string, number>>;
  delete(path: string): Promise<void>;
  makeFolder(path: string): Promise<void>;
  send(upload: Upload): Promise<{ status: number; text: string }>;
  download(download: Download): Promise<{ status: number; sha256: string | null; refusal?: string }>;
}

/** One request; letting go of it ends it. */
export interface DeviceRequest extends Disposable {
  send(
    request: Omit<HttpRequest, 'signal' | 'body'>,
    body: Bytes | null,
  ): Promise<{ readonly status: number; readonly headers: Record<string, string>; readonly body: Bytes }>;
}

/** Letting go of it ends the connection. */
export interface DeviceSocket extends Disposable {
  /** Waits for the connection and answers the other side's address. */
  opened(): Promise<string>;
  /** The next bytes; null once the connection has ended. */
  read(): Promise<Uint8Array | null>;
  write(bytes: Uint8Array): Promise<void>;
  end(): Promise<void>;
  setNoDelay(on: boolean): Promise<void>;
  setKeepAlive(on: boolean, initialDelay?: number): Promise<void>;
}

/** Letting go of it ends the connection. */
export interface DeviceLine extends Disposable {
  opened(): Promise<void>;
  /** The next message; null once the connection has ended. */
  read(): Promise<string | null>;
  send(text: string): Promise<void>;
}

/** Letting go of it frees the port. */
export interface DeviceServer extends Disposable {
  port(): Promise<number>;
  /** The next connection; null once the server is closed. */
  accept(): Promise<{ readonly socket: DeviceSocket; readonly remoteAddress: string } | null>;
  close(): Promise<void>;
}

/** Letting go of it ends the search. */
export interface DeviceSearch extends Disposable {
  /** Who came or left next; null once the search has ended. */
  next(): Promise<{ readonly found: FoundService } | { readonly gone: string } | null>;
}

/** Where a page comes in. */
export interface DeviceDoor {
  /** Null when another page has the register. Taking over sends that page away. */
  enter(takeOver: boolean): Promise<{
    readonly device: DeviceApi;
    /** Goes with each plain request for the database. */
    readonly pass: string;
    /** Comes back with each answer to a write, or nothing was stored: the device may have died, and its port be taken. */
    readonly countersign: string;
  } | null>;
}

/** The cards laid on the reader from now on; letting go of it ends that. */
export interface DeviceTags extends Disposable {
  /** The next card; null once it has ended. */
  next(): Promise<NfcTag | null>;
}
