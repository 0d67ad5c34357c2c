import { appManifest } from '../../appManifest';
import { platform } from '../../platform/platform';
import { PrintService } from '../../printing/PrintService';

/** How the register describes itself to the back office. The fingerprint is a key: no log may show it. */
export async function buildDeviceIdentityPayload() {
  const { brand, model, osVersion, timeZone, fingerprint } = platform.information;
  return {
    app_version: appManifest.version || null,
    device_model: model || null,
    device_brand: brand || null,
    device_platform: platform.os || null,
    device_os_version: osVersion || null,
    device_timezone: timeZone || null,
    device_local_time_iso: new Date().toISOString(),
    hardware_fingerprint_sha256: fingerprint,
    com_ports: await PrintService.getAvailablePorts().catch((): string[] => []),
  };
}

export type DeviceIdentityPayload = Awaited<ReturnType<typeof buildDeviceIdentityPayload>>;
