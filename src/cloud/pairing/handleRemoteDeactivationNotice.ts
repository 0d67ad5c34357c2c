import { deviceEvents } from '../../platform/deviceEvents';
import { messageOf } from '../../platform/messageOf';
import { askBackOffice } from '../client/askBackOffice';
import { forgetPairing } from '../client/clearPairing';
import { getBearerAuthOnly, getJwt } from '../client/deviceToken';
import { ifStillPaired } from '../client/ifStillPaired';
import { REMOTE_UNPAIR_EVENT } from '../REMOTE_UNPAIR_EVENT';
import { sendLastSales } from '../sales/sendLastSales';

let isRunning = false;

/** The back office no longer wants this device: it says so, and forgets its pairing. Never fails. */
export async function handleRemoteDeactivationNotice(): Promise<void> {
  if (isRunning) return;
  isRunning = true;
  try {
    const token = await getJwt();
    if (!token) return;
    // Of the pairing that ends: while its last sales go out, the register may get another one.
    const request = { method: 'POST', headers: await getBearerAuthOnly() };
    // Nobody takes them once it has agreed. The back office asks again.
    if (!(await sendLastSales())) return;
    const { accepted, status } = await askBackOffice('/api/quillora-device/deactivation-ack', request);
    // 404: there it is gone already. After anything else the back office asks again.
    if (!accepted && status !== 404) return;
    const isUnpaired = await ifStillPaired(token, async () => {
      await forgetPairing();
      return true;
    });
    if (isUnpaired) deviceEvents.emit(REMOTE_UNPAIR_EVENT);
  } catch (error) {
    console.warn('[SorvakCloudRemoteDeactivation]', messageOf(error));
  } finally {
    isRunning = false;
  }
}
