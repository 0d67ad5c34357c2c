import type { ApkInstaller } from './ApkInstaller';
import type { BackOfficeLine } from './BackOfficeLine';
import type { BadgeReader } from './BadgeReader';
import type { Bluetooth } from './Bluetooth';
import type { BuiltInPrinters } from './BuiltInPrinters';
import type { Connection } from './Connection';
import type { CustomerDisplay } from './CustomerDisplay';
import type { DatabaseFile } from './DatabaseFile';
import type { DeviceInformation } from './DeviceInformation';
import type { Discovery } from './Discovery';
import type { Files } from './Files';
import type { Foreground } from './Foreground';
import type { HttpClient } from './HttpClient';
import type { InstallationSettings } from './InstallationSettings';
import type { Keys } from './Keys';
import type { KeyValueStore } from './KeyValueStore';
import type { MeshService } from './MeshService';
import type { NfcReader } from './NfcReader';
import type { Permissions } from './Permissions';
import type { Serial } from './Serial';
import type { Share } from './Share';
import type { Signals } from './Signals';
import type { StartActivity } from './StartActivity';
import type { Tcp } from './Tcp';
import type { UsbPrinters } from './UsbPrinters';
import type { WorldlineTim } from './WorldlineTim';

/** What the register asks of the machine that it runs on. */
export interface Platform {
  /** The register is a terminal, whatever draws it. */
  os: 'android' | 'ios';
  readonly connection: Connection;
  readonly database: DatabaseFile;
  readonly keyValue: KeyValueStore;
  /** For secrets: readable by the register alone, and never part of a backup. */
  readonly secure: KeyValueStore;
  readonly files: Files;
  readonly http: HttpClient;
  readonly tcp: Tcp;
  readonly backOfficeLine: BackOfficeLine;
  readonly discovery: Discovery;
  readonly customerDisplay: CustomerDisplay;
  /** Where a printer is reached that was set up as "localhost": an emulator has its own address for its host. */
  readonly loopbackAddress: string;
  readonly serial?: Serial;
  readonly usbPrinters?: UsbPrinters;
  readonly bluetooth?: Bluetooth;
  readonly builtInPrinters: BuiltInPrinters;
  readonly nfc: NfcReader;
  readonly badgeReader: BadgeReader;
  readonly keys: Keys;
  readonly information: DeviceInformation;
  readonly settings: InstallationSettings;
  /** Null where the installation names no command for it. */
  readonly apkInstaller: ApkInstaller | null;
  readonly foreground: Foreground;
  readonly share: Share;
  readonly permissions: Permissions;
  /** Null on a machine without other apps. */
  readonly startActivity: StartActivity | null;
  /** Null without it, as on every machine but its maker's own; a test puts a scripted one here. */
  worldlineTim: WorldlineTim | null;
  /** Null on a machine that never puts the register to sleep. */
  meshService: MeshService | null;
  readonly signals: Signals;
  /** Keeps the screen from going dark, or lets it again. */
  keepAwake(on: boolean): void;
  /** Holds the page while this answers true: a reload loses what it has not stored. The returned function ends it. */
  guardPage(isBusy: () => boolean): () => void;
  /** Loads the page anew: nothing of what it was doing goes on. */
  restart(): void;
}

/** The one way of all product code to its machine; filled by `providePlatform` before anything else runs. */
export const platform = {} as Platform;

export function providePlatform(facilities: Platform): void {
  Object.assign(platform, facilities);
}
