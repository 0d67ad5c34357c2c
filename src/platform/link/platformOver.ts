/*
 * Puts together the `Platform` of a page whose device is at the other end of a link. It first asks
 * the device about itself, then builds each facility from that answer, from the browser, or as a
 * thin layer over the link. The layers get the function `device` and not its result, so they
 * outlive a link that is lost and opened again.
 */
import { browserForeground } from '../browser/browserForeground';
import { browserSignals } from '../browser/browserSignals';
import { guardPage, restart } from '../browser/guardPage';
import { keepAwake } from '../browser/keepAwake';
import { shareOver } from '../browser/shareOver';
import type { Connection } from '../Connection';
import type { DatabaseFile } from '../DatabaseFile';
import { pageKeys } from '../keys/pageKeys';
import type { Platform } from '../platform';
import { backOfficeLineOver } from './backOfficeLineOver';
import { customerDisplayOver } from './customerDisplayOver';
import type { DeviceApi } from './DeviceApi';
import { discoveryOver } from './discoveryOver';
import { filesOver, type NextText } from './filesOver';
import { httpOver } from './httpOver';
import { keyValueOver } from './keyValueOver';
import { nfcOver } from './nfcOver';
import { portsOver } from './portsOver';
import { startActivityOver } from './startActivityOver';
import { tcpOver } from './tcpOver';

/**
 * The facilities as the product code sees them, over a link that may be opened again. The page and the tests
 * share them, so both meet the device in the same way.
 */
export async function platformOver(
  device: () => DeviceApi,
  connection: Connection,
  database: DatabaseFile,
  nextText: NextText,
): Promise<Platform> {
  // Asked once: these values stay as they are for the life of the platform, also after the link is
  // reopened.
  const { information, settings, folders, canInstall } = await device().about();
  const files = filesOver(device, folders, nextText);
  // Shared with `startActivity`, whose requests thus leave from the device too.
  const http = httpOver(device);
  // `portsOver` fills the three facilities that `Platform` leaves optional, and `pageKeys` brings
  // `badgeReader` and `keys`. What this machine lacks is null or empty.
  return {
    os: 'android',
    connection,
    database,
    keyValue: keyValueOver(() => device().keyValue),
    secure: keyValueOver(() => device().secure),
    files,
    http,
    tcp: tcpOver(device),
    backOfficeLine: backOfficeLineOver(device),
    discovery: discoveryOver(device, connection),
    customerDisplay: customerDisplayOver(device, connection),
    loopbackAddress: '127.0.0.1',
    builtInPrinters: {},
    ...portsOver(device),
    nfc: nfcOver(device),
    ...pageKeys,
    information,
    settings,
    apkInstaller: canInstall
      ? {
          getAppVersion: async () => device().installer.getAppVersion(),
          installApk: async (path) => device().installer.installApk(path),
        }
      : null,
    foreground: browserForeground,
    share: shareOver(files),
    permissions: { apiLevel: null, request: async () => [] },
    startActivity: startActivityOver(http, settings.appsAddress),
    worldlineTim: null,
    meshService: null,
    signals: browserSignals,
    keepAwake,
    guardPage,
    restart,
  };
}
