/*
 * Joins a device service and the platform code within one process. The platform reaches the
 * service in two ways: through an RPC stub, and by direct calls for the database and the next
 * text. Both look up the current service at the time of the call, so the same platform object goes
 * on working after a reopen. Stopping and reopening swap the service and tell the listeners.
 */
import { RpcStub } from 'capnweb';
import type { DatabaseFile } from '../src/platform/DatabaseFile';
import { Emitter } from '../src/platform/Emitter';
import type { DeviceApi } from '../src/platform/link/DeviceApi';
import { platformOver } from '../src/platform/link/platformOver';
import { withRoom } from '../src/platform/link/withRoom';
import type { Platform } from '../src/platform/platform';
import { type DeviceOptions, DeviceService } from './DeviceService';

export type Device = {
  readonly platform: Platform;
  /** As if the page had gone: every socket and port is free again, an open transaction is dropped. */
  stop(): Promise<void>;
};

/** The device for product code in the same process, which meets it just as a page does. */
export async function createDevice(options: DeviceOptions): Promise<Device> {
  const events = new Emitter<Record<'lost' | 'found', void>>();
  let service: DeviceService | undefined;
  let stub: DeviceApi;

  function open(): void {
    service = new DeviceService(options);
    stub = new RpcStub(service) as unknown as DeviceApi;
  }

  // The argument is evaluated first and may be a stub of an ended service; the check then throws
  // before anybody can use it.
  function present<T>(facility: T): T {
    if (!service) throw new Error('The device is gone');
    return facility;
  }

  // Each read names its hold, so one from before a reopen isn't answered from the new service's
  // hold. Null, when the file couldn't be held, is passed on.
  function heldBy(held: { readonly name: string; readonly size: number } | null) {
    if (!held) return null;
    const read = (at: number, length: number) => present(service)!.database.piece(held.name, at, length);
    return { size: held.size, read, readLater: async (at: number, length: number) => read(at, length) };
  }

  const database: DatabaseFile = {
    state: async () => present(service)!.database.state(),
    compact: async () => present(service)!.database.compact(),
    isWhole: async () => present(service)!.database.isWhole(),
    ids: async (sql, values) => present(service)!.database.ids(sql, values),
    async read() {
      const { size, slices } = present(service)!.database.content();
      const file = withRoom(size);
      let at = 0;
      for await (const slice of slices as AsyncIterable<Buffer>) {
        file.set(slice, at);
        at += slice.length;
      }
      return file;
    },
    hold: () => heldBy(present(service)!.database.hold()),
    write: (piece) => present(service)!.database.write(piece),
    // Unlike the others this doesn't throw once the service is gone, because its open transaction
    // went with it.
    abandon: () => service?.database.abandon(),
    copy() {
      // Looked up for each step: after a stop the next step throws instead of writing through the
      // ended service.
      const copy = () => present(service)!.database.copy;
      copy().begin();
      return {
        hold: () => heldBy(copy().hold()),
        write: (piece) => copy().write(piece),
        finish: () => copy().finish(),
        replace: () => copy().replace(),
        drop: () => copy().drop(),
      };
    },
  };

  // Has to come before the platform is made, as the getters handed to it throw while there is no
  // service.
  open();
  const platform = await platformOver(
    () => present(stub),
    {
      get isOpen() {
        return service !== undefined;
      },
      async reopen() {
        // A service that still runs is kept; a second one would leave the first without anybody to
        // end it.
        if (service) return;
        open();
        events.emit('found');
      },
      onLost: (listener) => events.on('lost', listener),
      onFound: (listener) => events.on('found', listener),
    },
    database,
    (key) => present(service)!.files.nextText(key)?.toString() ?? null,
  );

  return {
    platform,
    async stop() {
      const ending = service;
      // Cleared before the end is awaited, so calls fail from now on and a second stop doesn't end
      // the service twice. Listeners hear of the loss only when everything is released.
      service = undefined;
      if (!ending) return;
      await ending.end();
      events.emit('lost');
    },
  };
}
