import { deviceEvents } from '../../platform/deviceEvents';
import { messageOf } from '../../platform/messageOf';
import { askBackOffice } from '../client/askBackOffice';
import { clearPairing } from '../client/clearPairing';
import { getBearerAuthOnly, getJwt } from '../client/deviceToken';
import { REMOTE_UNPAIR_EVENT } from '../REMOTE_UNPAIR_EVENT';

let isRunning = false;

/** The back office no longer wants this device: it says so, and forgets its pairing. Never fails. */
export async function handleRemoteDeactivationNotice(): Promise<void> {
  if (isRunning) return;
  isRunning = true;
  try {
    if (!(await getJwt())) return;
    const request = { method: 'POST', headers: await getBearerAuthOnly() };
    const { accepted, status } = await askBackOffice('/api/quillora-device/deactivation-ack', request);
    // 404: there it is gone already. After anything else the back office asks again.
    if (!accepted && status !== 404) return;
    await clearPairing();
    deviceEvents.emit(REMOTE_UNPAIR_EVENT);
  } catch (error) {
    console.warn('[SorvakCloudRemoteDeactivation]', messageOf(error));
  } finally {
    isRunning = false;
  }
}
