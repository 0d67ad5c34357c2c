import { platform } from '../../platform/platform';
import { decodeJwtPayload } from '../decodeJwtPayload';
import { NotPairedError } from './NotPairedError';

const DEVICE_TOKEN = '@sorvak_cloud_jwt';

/** The token that pairing gave the register, or null. */
export async function getJwt(): Promise<string | null> {
  try {
    return (await platform.secure.get(DEVICE_TOKEN)) || (await takeOverOldToken());
  } catch {
    return null;
  }
}

/** Earlier versions kept it among the plain values. */
async function takeOverOldToken(): Promise<string | null> {
  const token = await platform.keyValue.get(DEVICE_TOKEN);
  if (!token) return null;
  await platform.secure.set(DEVICE_TOKEN, token);
  await platform.keyValue.remove(DEVICE_TOKEN).catch(() => {});
  return token;
}

/** Without a token the register is no longer paired. */
export async function setJwt(token?: string | null): Promise<void> {
  await platform.keyValue.remove(DEVICE_TOKEN);
  if (token) await platform.secure.set(DEVICE_TOKEN, token);
  else await platform.secure.remove(DEVICE_TOKEN);
}

/** What the token says of the register; empty without one. */
export async function readClaims(): Promise<Readonly<Record<string, unknown>>> {
  const token = await getJwt();
  return (token && decodeJwtPayload(token)) || {};
}

export async function getBearerAuthOnly(): Promise<{ Authorization: string }> {
  const token = await getJwt();
  if (!token) throw new NotPairedError();
  return { Authorization: `Bearer ${token}` };
}

/** What every request to the back office carries; fails on a register that isn't paired. */
export async function getAuthHeaders(): Promise<{ Authorization: string; 'Content-Type': string }> {
  return { ...(await getBearerAuthOnly()), 'Content-Type': 'application/json' };
}
