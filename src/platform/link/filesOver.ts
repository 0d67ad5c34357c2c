import type { Files } from '../Files';
import { gathered, sliced } from './bytes';
import type { DeviceAbout, DeviceApi } from './DeviceApi';

export function filesOver(device: () => DeviceApi, folders: DeviceAbout['folders']): Files {
  return {
    ...folders,
    list: async (folder) => device().files.list(folder),
    stat: async (path) => device().files.stat(path),
    exists: async (path) => device().files.exists(path),
    read: async (path) => gathered(await device().files.read(path)),
    write: async (path, content) => device().files.write(path, sliced(content)),
    delete: async (path) => device().files.delete(path),
    makeFolder: async (path) => device().files.makeFolder(path),
    download: async (download) => device().files.download(download),
  };
}
