/*
 * Sends prints through `PrintService` and `SerialCommunicationService` to simulated devices and
 * compares what arrives, mostly as hex. Before each test a fresh register is given two serial
 * devices, a plain file as USB printer and a Bluetooth adapter whose state is the variable
 * `bluetooth`. The tests change these shared variables to stall a line, remove an adapter or
 * refuse a permission.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startSerialDevice } from '../../device/testing/startSerialDevice';
import { platform, providePlatform } from '../platform/platform';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { printerAt } from '../testing/printerAt';
import { PrintService } from './PrintService';
import { SerialCommunicationService } from './SerialCommunicationService';

expectConsole("Erreur lors de l'envoi");

type SerialDevice = Awaited<ReturnType<typeof startSerialDevice>>;

const MAC = 'AA:BB:CC:DD:EE:FF';
/**
 * The two numbers form the address "1208:514" by which the USB test finds this printer.
 */
const usbPrinter = {
  vendorId: 1208,
  productId: 514,
  productName: 'Receipts',
  manufacturerName: 'Maker',
  hasClass7Interface: true,
};

let register: TestRegister;
/**
 * A function, because `register` has no folder until `beforeEach` has run.
 */
const usbFile = () => join(register.folder, 'lp0');
let line: SerialDevice;
let other: SerialDevice;
/**
 * Read anew at each call of `state`, so a test can change it midway.
 */
let bluetooth: 'absent' | 'off' | 'on';
beforeEach(async () => {
  [line, other] = await Promise.all([startSerialDevice(), startSerialDevice()]);
  const files: Record<string, string> = { '/dev/ttyS1': line.path, '/dev/ttyUSB0': other.path };
  bluetooth = 'off';
  register = await freshRegister({
    peripherals: {
      // A name that isn't in `files`, such as "/etc/passwd" or "COM1", yields undefined: there is
      // no such port.
      serialFileOf: (name) => files[name],
      usbPrinters: () => [{ ...usbPrinter, path: usbFile() }],
      bluetooth: {
        state: () => bluetooth,
        async switchOn() {
          // An absent adapter stays absent; only one that is off can be switched on.
          if (bluetooth === 'off') bluetooth = 'on';
        },
        // Leads to the same device as "/dev/ttyS1", so Bluetooth prints are read from `line`, too.
        lines: () => [{ address: MAC, path: line.path, isConnected: () => true }],
      },
    },
  });
});
afterEach(async () => {
  // The stalled print's test fakes timers; they must not carry over into closing the register or
  // the next test.
  vi.useRealTimers();
  vi.restoreAllMocks();
  line.stop();
  other.stop();
  await register.close();
});

test('a serial printer gets the bytes as they are and two zeros', async () => {
  expectConsole('Imprimante injoignable');
  const printer = printerAt('COM', '/dev/ttyS1', 2_000_000);
  // A terminal line may translate line ends or swallow \x11 as flow control, and UTF-8 would make
  // two bytes of \xff. Five characters and two zeros make the seven bytes expected.
  expect(await PrintService.sendToPrinter(printer, 'A\n\r\x11\xff')).toBe(true);
  expect(await line.received(7)).toBe('410a0d11ff0000');
  expect(await PrintService.testConnectivite(printer)).toBe(true);
  expect(await PrintService.testConnectivite(printerAt('COM', '/etc/passwd'))).toBe(false);
  expect(await PrintService.getAvailablePorts()).toEqual(['/dev/ttyS1', '/dev/ttyUSB0']);
});

test('a serial printer that takes no more bytes holds up the next one for its time only', async () => {
  line.stall();
  // Only these two are faked, so that real input and output go on while the test moves the clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const stuck = PrintService.sendToPrinter(printerAt('COM', '/dev/ttyS1', 115_200), 'x'.repeat(115_200));
  // Goes to another port, yet its result is awaited together with the stuck one: a print that
  // hangs must not block it for good.
  const next = PrintService.sendToPrinter(printerAt('COM', '/dev/ttyUSB0'), 'B');
  // The line is in use, so it is there.
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1));
  expect(await SerialCommunicationService.testConnection('/dev/ttyS1')).toBe(true);
  vi.advanceTimersByTime(39_000);
  // `race` with a plain value answers "waiting" unless `stuck` has already settled. It is still
  // open after 39 seconds and given up by 40.1.
  expect(await Promise.race([stuck, 'waiting'])).toBe('waiting');
  vi.advanceTimersByTime(1_100);
  expect([await stuck, await next]).toEqual([false, true]);
  expect(await other.received(3)).toBe('420000');
});

test('a display gets its frame alone, and a missing one holds nobody up', async () => {
  expectConsole("Erreur lors de l'envoi série");
  expect(await SerialCommunicationService.sendData({ port: '/dev/ttyS1', baudRate: '9600' }, 'AB')).toBe(
    true,
  );
  // Works without a baud rate as well; the bytes of both calls follow each other with no zeros
  // between them, unlike a print's.
  expect(await SerialCommunicationService.sendData({ port: '/dev/ttyS1' }, 'C')).toBe(true);
  expect(await line.received(3)).toBe('414243');
  const start = Date.now();
  expect(await SerialCommunicationService.sendData({ port: 'COM1' }, 'D')).toBe(true);
  // A missing port is still answered with true, after about half a second; 495 leaves room for
  // timer rounding.
  expect(Date.now() - start).toBeGreaterThanOrEqual(495);
});

test('a machine without serial ports offers names to choose from', async () => {
  expectConsole('SerialPort non disponible', 'Module SerialPort non disponible pour la détection des ports');
  providePlatform({ ...platform, serial: undefined });
  // The two services differ here: this one offers names to choose from, while `PrintService`
  // returns an empty list.
  expect(await SerialCommunicationService.getAvailablePorts()).toContain('/dev/ttyS1');
  expect(await SerialCommunicationService.testConnection('/dev/ttyS1')).toBe(false);
  expect(await PrintService.sendToPrinter(printerAt('COM', '/dev/ttyS1'), 'A')).toBe(false);
  expect(await PrintService.getAvailablePorts()).toEqual([]);
});

test('a USB printer is found by its numbers and gets raw bytes', async () => {
  expectConsole('Adresse USB invalide');
  // Creates the file that the printer's path points to, so that what was printed can be read back.
  writeFileSync(usbFile(), '');
  const printer = printerAt('USB', '1208:514');
  expect(await PrintService.testConnectivite(printer)).toBe(true);
  expect(await PrintService.requestUsbPermission('1208:514')).toBe(true);
  // The path stays inside; callers get the device without it.
  expect(await PrintService.getAvailableUsbDevices()).toEqual([
    expect.not.objectContaining({ path: expect.anything() }),
  ]);
  // 150,000 bytes and then a single one, sent at the same time: the file must hold them whole and
  // in this order.
  const jobs = ['\x00\x80\xff'.repeat(50_000), 'B'];
  expect(await Promise.all(jobs.map((job) => PrintService.sendToPrinter(printer, job)))).toEqual([
    true,
    true,
  ]);
  // Latin-1 reads one character per byte. Comparing to a boolean keeps a failure from printing the
  // whole content.
  expect(readFileSync(usbFile(), 'latin1') === jobs.join('')).toBe(true);
  // Another product, no product, no numbers, and the path itself: none of them may reach the
  // printer.
  for (const address of ['1208:515', '1208', 'a:b', usbFile()])
    expect(await PrintService.sendToPrinter(printerAt('USB', address), 'x')).toBe(false);
});

test('a Bluetooth printer is printed on once Bluetooth is on', async () => {
  expectConsole('Liste appareils Bluetooth');
  // The blank, the hyphens and the small letters must not keep the address from matching `MAC`.
  const printer = printerAt('BT', ' aa-bb-cc-dd-ee-ff');
  // Bluetooth is off at the start, so this succeeds only if the print switches it on.
  expect(await PrintService.sendToPrinter(printer, 'A\xff')).toBe(true);
  expect(await line.received(2)).toBe('41ff');
  expect(await PrintService.testConnectivite(printer)).toBe(true);
  // The line has no name, so its address serves as one.
  expect(await PrintService.getBondedBluetoothDevices()).toEqual([{ name: MAC, address: MAC }]);
  expect(await PrintService.sendToPrinter(printerAt('BT', 'AA:BB:CC:DD:EE:00'), 'A')).toBe(false);

  bluetooth = 'absent';
  expect(await PrintService.sendToPrinter(printer, 'A')).toBe(false);
  expect(await PrintService.getBondedBluetoothDevices()).toEqual([]);
});

test('where the machine asks its operator for Bluetooth, a refusal prints nothing', async () => {
  const request = vi.fn(async () => false);
  const permission = { isGranted: async () => false, request };
  const asking = { ...platform.bluetooth!, permission };
  providePlatform({ ...platform, bluetooth: asking });
  // With five pairs instead of six the address is refused before the operator is asked, as the
  // next line checks.
  expect(await PrintService.sendToPrinter(printerAt('BT', 'AA:BB:CC:DD:EE'), 'A')).toBe(false);
  expect(request).not.toHaveBeenCalled();
  expect(await PrintService.sendToPrinter(printerAt('BT', MAC), 'A')).toBe(false);
  // After the refusal the adapter must not have been switched on either.
  expect(bluetooth).toBe('off');
});
