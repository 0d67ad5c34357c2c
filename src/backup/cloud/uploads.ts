/*
 * Uploads to the cloud service go out from here in two ways, both as one POST to the same address.
 * Some of the records are wrapped as an object and turned into JSON in memory. A backup file is
 * never parsed whole: its beginning is read and rewritten, and the rest is passed on by path and
 * offset. Both ways get the address and the password before anything is sent, so a failure there
 * sends nothing, and both put the register's names into deviceInfo.
 */
import { appManifest } from '../../appManifest';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { requireCloudPassword } from './cloudAccess';
import { type CloudAnswer, cloudBackupAddress, cloudHeaders, readUploadAnswer } from './cloudService';
import { getDeviceCode } from './deviceCode';

const RECEIVER = '/api/receive-backup.php';

/** Whose copy it is, as far as the register knows. */
function ownNames(): Record<string, string> {
  const { getConfiguration } = ConfigurationManagerService;
  const names = { name: getConfiguration('nom_entreprise'), code_caisse: getConfiguration('code_caisse') };
  // Empty names are dropped, so in headOf they can't replace a name that the file already has.
  return Object.fromEntries(
    Object.entries(names).filter((entry): entry is [string, string] => Boolean(entry[1])),
  );
}

type Part = { readonly data: object; readonly metadata: object };

/** Sends some of the records. The flag says which, to a service that has the rest. */
export async function uploadPart(
  { data, metadata }: Part,
  flag: 'incremental' | 'config_only',
  otherwise: string,
): Promise<CloudAnswer> {
  const address = cloudBackupAddress();
  const password = await requireCloudPassword();
  // Taken once, so that date and timestamp agree.
  const now = new Date().toISOString();
  const { os, information } = platform;
  const body = {
    device_code: await getDeviceCode(),
    backup_data: {
      version: '1.0',
      date: now,
      appVersion: appManifest.version || '0.0.0',
      databaseVersion: RealmService.getSchemaVersion(),
      deviceInfo: { platform: os, version: information.osVersion, ...ownNames() },
      data,
      metadata,
    },
    timestamp: now,
    [flag]: true,
    password,
  };
  const answer = await platform.http.request({
    url: address + RECEIVER,
    method: 'POST',
    headers: cloudHeaders(),
    body: JSON.stringify(body),
  });
  return readUploadAnswer({ status: answer.status, text: answer.text() }, otherwise);
}

/** Sends a backup file as it is, but for the names of the register in its head. */
export async function uploadBackupFile(path: string): Promise<CloudAnswer> {
  const address = cloudBackupAddress();
  const password = await requireCloudPassword();
  const { head, from } = await headOf(path);
  // The outer object stays open here: the file itself is the value of backup_data, and its own
  // last brace closes that value.
  const begin = `{"device_code":${JSON.stringify(await getDeviceCode())},"backup_data":${head}`;
  // Loses its opening brace below and follows a comma, so its fields and its closing brace
  // complete the outer object.
  const end = { timestamp: new Date().toISOString(), password };
  const answer = await platform.files.send({
    url: address + RECEIVER,
    headers: cloudHeaders(),
    content: [begin, { path, from }, `,${JSON.stringify(end).slice(1)}`],
  });
  return readUploadAnswer(answer, 'Sync failed');
}

/** The beginning of a backup with this register's names, and where the rest of the file goes on. */
async function headOf(path: string): Promise<{ head: string; from: number }> {
  const text = await platform.files.openText(path);
  try {
    const begin = text.next() ?? '';
    const open = /^\s*\{/.exec(begin)?.[0];
    if (!open) throw new SyntaxError(`${path} is no backup`);
    // Searched before "data" only, so that no record is taken for the head. The pattern fits a
    // flat object, without braces inside.
    const known = /"deviceInfo"\s*:\s*(\{[^{}]*\})/.exec(begin.slice(0, begin.indexOf('"data"')));
    const deviceInfo = JSON.stringify({ ...(known && JSON.parse(known[1]!)), ...ownNames() });
    // For a file starting {"version" the new field comes right after the brace, and the file goes
    // on from byte 1.
    if (!known) return { head: `${open}"deviceInfo":${deviceInfo},`, from: sizeOf(open) };
    const before = begin.slice(0, known.index);
    return { head: `${before}"deviceInfo":${deviceInfo}`, from: sizeOf(before + known[0]) };
  } finally {
    text.close();
  }
}

/**
 * Counts UTF-8 bytes, not characters: "é" has length 1 but takes 2 bytes, and an offset in
 * characters would cut the file too early.
 */
const sizeOf = (text: string) => new TextEncoder().encode(text).length;
