/*
 * Builds what one page may use of the machine over one data folder, and hands it out over RPC. The
 * constructor prepares the folders, reads the installation's settings and makes the services; the
 * getters then give out these same objects. Services that keep something open share one
 * `Holdings`, so that `end` can end it all together, beside closing the key values and the
 * database. Nothing here opens the database again after that.
 */
import { chmodSync, mkdirSync, realpathSync } from 'node:fs';
import { join } from 'node:path';
import { RpcTarget } from 'capnweb';
import type { Volume } from '../src/platform/Files';
import type { DeviceAbout, DeviceApi } from '../src/platform/link/DeviceApi';
import { BackOfficeLineService } from './BackOfficeLineService';
import type { CardReader } from './CardReader';
import { CustomerDisplayService } from './CustomerDisplayService';
import { DiscoveryService } from './DiscoveryService';
import { openRegisterDatabase } from './database/openRegisterDatabase';
import { Fetcher } from './Fetcher';
import { FilesService } from './files/FilesService';
import { mountedVolumes } from './files/mountedVolumes';
import { removeUnfinishedFiles } from './files/writeFileWhole';
import { GuestWindows } from './GuestWindows';
import { Holdings } from './Holdings';
import { HttpService } from './HttpService';
import { InstallerService } from './InstallerService';
import { NfcService } from './NfcService';
import type { OwnAddress } from './OwnAddress';
import { openKeyValueFile } from './openKeyValueFile';
import { BluetoothService } from './peripherals/BluetoothService';
import { machinePeripherals } from './peripherals/machinePeripherals';
import type { Peripherals } from './peripherals/Peripherals';
import { SerialLines } from './peripherals/SerialLines';
import { SerialService } from './peripherals/SerialService';
import { UsbPrinterService } from './peripherals/UsbPrinterService';
import { readDeviceInformation } from './readDeviceInformation';
import { readInstallationSettings, readInstallCommand } from './readInstallationSettings';
import { TcpService } from './TcpService';
import { withItemFolder } from './withItemFolder';

/**
 * What the caller decides about the machine. Only the data folder is required; a default stands in
 * just for `undefined`, not for null.
 */
export type DeviceOptions = {
  /** Holds everything that the register keeps; made when it isn't there. */
  readonly dataFolder: string;
  /** The user's own; the register adds a folder. Inside the data folder unless given. */
  readonly downloads?: string;
  readonly own?: OwnAddress;
  readonly guestWindows?: GuestWindows;
  /**
   * Without one, `NfcService` is made all the same and is given `undefined`.
   */
  readonly cardReader?: CardReader;
  /** The machine's own unless given. */
  readonly peripherals?: Peripherals;
  /** Those of the machine unless given. */
  readonly volumes?: () => Promise<readonly Volume[]>;
};

/** The machine as one page has it. The next page gets a new one, once `end` has answered. */
export class DeviceService extends RpcTarget implements DeviceApi {
  /**
   * Made before the constructor's body runs, so that the services made there can be given it.
   */
  readonly #holdings = new Holdings();
  readonly #about: DeviceAbout;
  readonly #database: ReturnType<typeof openRegisterDatabase>;
  readonly #keyValue: ReturnType<typeof openKeyValueFile>;
  readonly #secure: ReturnType<typeof openKeyValueFile>;
  readonly #files: FilesService;
  readonly #installer: InstallerService;
  readonly #http: HttpService;
  readonly #tcp: TcpService;
  readonly #backOffice: BackOfficeLineService;
  readonly #discovery: DiscoveryService;
  readonly #customerDisplay: CustomerDisplayService;
  readonly #nfc: NfcService;
  readonly #serial: SerialService;
  readonly #usbPrinters: UsbPrinterService;
  readonly #bluetooth: BluetoothService;

  constructor(options: DeviceOptions) {
    super();
    const { dataFolder, own = {}, cardReader, peripherals = machinePeripherals } = options;
    const { volumes = mountedVolumes } = options;
    const { downloads = join(dataFolder, 'downloads') } = options;
    mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
    // `mkdirSync` sets the mode only on a folder that it makes; this also closes one that was
    // already there to other users.
    chmodSync(dataFolder, 0o700);
    removeUnfinishedFiles(dataFolder);
    // Makes the folder first, because `realpathSync` throws on a path that isn't there. The answer
    // has its symbolic links resolved.
    const folder = (name: string) => {
      const path = join(dataFolder, name);
      mkdirSync(path, { recursive: true, mode: 0o700 });
      return realpathSync(path);
    };
    // The downloads are only named here, neither made nor resolved like the other three. With the
    // data folder `/data` and no option they are `/data/downloads/Quillora`.
    const folders = {
      documents: folder('documents'),
      caches: folder('caches'),
      external: folder('external'),
      downloads: join(downloads, 'Quillora'),
    };
    const installCommand = readInstallCommand(dataFolder);
    this.#installer = new InstallerService(installCommand, folders.caches);
    // Put together once: the page sees the settings as they were when this object was made.
    this.#about = {
      canInstall: installCommand !== undefined,
      information: readDeviceInformation(dataFolder),
      settings: readInstallationSettings(dataFolder),
      folders,
    };

    // The files and HTTP share this one, and with it the same holdings and own address.
    const fetcher = new Fetcher(this.#holdings, own);
    const database = join(dataFolder, 'register.db');
    this.#files = new FilesService({ folders, database, volumes, fetcher, holdings: this.#holdings });
    this.#http = new HttpService(fetcher, this.#holdings);
    // The network adapter is fixed here, as it is for the discovery below: another one takes a new
    // `DeviceService`.
    this.#tcp = new TcpService(this.#holdings, own, this.#about.settings.networkAdapter);
    // Reads the settings again for each line that is opened. A changed address therefore holds
    // from the next line on, while `about` still gives the old one.
    const backOfficeAddress = () => readInstallationSettings(dataFolder).backOfficeAddress;
    this.#backOffice = new BackOfficeLineService(this.#holdings, backOfficeAddress);
    this.#discovery = new DiscoveryService(this.#holdings, own, this.#about.settings.networkAdapter);
    this.#customerDisplay = new CustomerDisplayService(
      options.guestWindows ?? new GuestWindows(),
      this.#holdings,
    );
    // Serial and Bluetooth get the same lines, so what one of them has open is known in the same
    // place as the other's.
    const lines = new SerialLines(this.#holdings);
    // Where the peripherals bring no serial files, a function that finds none takes their place,
    // so the service is there for the page in any case. The USB printers below do the same with an
    // empty list.
    this.#serial = new SerialService(lines, peripherals.serialFileOf ?? (() => undefined));
    this.#bluetooth = new BluetoothService(lines, peripherals.bluetooth);
    this.#usbPrinters = new UsbPrinterService(peripherals.usbPrinters ?? (() => []), this.#holdings);
    this.#nfc = new NfcService(cardReader, this.#holdings);
    // Ordinary values get a folder for items beside their file; the secrets below have a file of
    // their own and no such folder.
    const values = openKeyValueFile(join(dataFolder, 'key-values.json'));
    this.#keyValue = withItemFolder(values, join(dataFolder, 'key-value-items'));
    this.#secure = openKeyValueFile(join(dataFolder, 'secrets.json'));
    // Opened last, so that a failure further up leaves no open database behind. It asks `#files`
    // through a function, because the answer changes while the register runs.
    this.#database = openRegisterDatabase(database, () => this.#files.isReadingRecords);
  }

  async about() {
    return this.#about;
  }

  /**
   * A getter, like those that follow, because RPC reaches what stands on the class and not an
   * object's private fields.
   */
  get database() {
    return this.#database;
  }

  get keyValue() {
    return this.#keyValue;
  }

  get secure() {
    return this.#secure;
  }

  get files() {
    return this.#files;
  }

  get installer() {
    return this.#installer;
  }

  get http() {
    return this.#http;
  }

  get tcp() {
    return this.#tcp;
  }

  get backOffice() {
    return this.#backOffice;
  }

  get discovery() {
    return this.#discovery;
  }

  get customerDisplay() {
    return this.#customerDisplay;
  }

  get serial() {
    return this.#serial;
  }

  get usbPrinters() {
    return this.#usbPrinters;
  }

  get bluetooth() {
    return this.#bluetooth;
  }

  get nfc() {
    return this.#nfc;
  }

  async end(): Promise<void> {
    // These three begin to end before the database closes, and go on side by side. If one of them
    // fails, `end` fails with its error without waiting for the others.
    const ended = Promise.all([this.#holdings.endAll(), this.#keyValue.close(), this.#secure.close()]);
    // Last, because a disk that fails here must not keep the ports.
    this.#database.close();
    await ended;
  }
}
