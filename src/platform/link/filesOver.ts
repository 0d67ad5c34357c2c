/*
 * Offers the device's files to the page by passing each call over the link. `device()` is asked
 * anew in each call, so a call made after the link was reopened reaches the present device.
 * `stream` passes on what the device reads, while `read` gathers the same into one piece.
 */
import type { Files } from '../Files';
import { gathered, sliced } from './bytes';
import type { DeviceAbout, DeviceApi } from './DeviceApi';

/** The next piece of an open text; null after the last one. */
export type NextText = (key: number) => string | null;

export function filesOver(
  device: () => DeviceApi,
  folders: DeviceAbout['folders'],
  nextText: NextText,
): Files {
  return {
    ...folders,
    volumes: async () => device().files.volumes(),
    list: async (folder) => device().files.list(folder),
    stat: async (path) => device().files.stat(path),
    exists: async (path) => device().files.exists(path),
    read: async (path) => gathered(await device().files.read(path)),
    stream: async (path) => device().files.read(path),
    async openText(path) {
      // The device holds the open text under this key; `next` and `close` both name it by the key
      // alone.
      const key = await device().files.openText(path);
      return {
        next: () => nextText(key),
        // Who has lost the device needn't let go of its files.
        close: () => void Promise.resolve(device().files.closeText(key)).catch(() => {}),
      };
    },
    write: async (path, content) => device().files.write(path, sliced(content)),
    writeRecords: async (path, parts) => device().files.writeRecords(path, parts),
    delete: async (path) => device().files.delete(path),
    makeFolder: async (path) => device().files.makeFolder(path),
    send: async (upload) => device().files.send(upload),
    download: async (download) => device().files.download(download),
  };
}
