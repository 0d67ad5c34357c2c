/*
 * Keeps registers' backups in memory behind an HTTP server on this machine and hands them out
 * again. An upload is recorded, may be refused, and otherwise goes through `take` into the map
 * that `give` reads. The returned object is shared with the running server, so its copies, refusal
 * and hook can be changed between requests and count from the next one on.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';

type Records = { id: string }[];
type Backup = { data: Record<string, Records>; [member: string]: unknown };
type Upload = {
  device_code: string;
  backup_data: Backup;
  password?: string;
  incremental?: true;
  config_only?: true;
};
type Copy = { password?: string; backup: Backup };

const PATH = { receive: '/api/receive-backup.php', get: '/api/get-backup.php', stats: '/api/get-stats.php' };

/** The service that keeps copies of registers: the last whole backup of each, and the tickets that came later. */
export async function startCloudBackup({ port = 0, key = '' } = {}) {
  const copies = new Map<string, Copy>();
  const cloud = {
    /** For the installation setting `cloudBackupAddress`. */
    address: '',
    /** What is kept, by device code; may be changed at any time. */
    copies,
    /** Every upload, as it came. */
    uploads: [] as Upload[],
    /** Said in place of taking the next upload; nothing is taken then. */
    refusal: null as { status: number; body: string } | null,
    /** Runs while an upload waits for its answer. */
    beforeAnswer: () => {},
    async close(): Promise<void> {
      server.close();
      server.closeAllConnections();
      if (server.listening) await once(server, 'close');
    },
  };

  function take({ device_code, backup_data, password, incremental, config_only }: Upload): void {
    const copy = copies.get(device_code);
    // A partial upload needs a copy to build on; the first one for a code is kept as if it were
    // whole.
    if (!copy || !(incremental || config_only)) {
      copies.set(device_code, { password, backup: backup_data });
      return;
    }
    copy.password = password;
    for (const [table, records] of Object.entries(backup_data.data)) {
      // Merged by id: with a and b kept, an upload of b and c leaves a, the new b, then c. Records
      // that the upload lacks stay, and a table not kept so far starts empty.
      const kept = new Map(copy.backup.data[table]?.map((record) => [record.id, record]));
      for (const record of records) kept.set(record.id, record);
      copy.backup.data[table] = [...kept.values()];
    }
  }

  function give(code: string, password: string) {
    const copy = copies.get(code);
    if (!copy) return { status: 404, body: { error: 'Aucune sauvegarde pour ce code' } };
    // `requires_password` tells a missing password (true) from a wrong one (false).
    if (copy.password && copy.password !== password)
      return { status: 401, body: { error: 'Mot de passe', requires_password: !password } };
    return { status: 200, body: { success: true, backup_data: copy.backup, device_code: code } };
  }

  const server = createServer(async (request, response) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://cloud');
    const say = (status: number, body: object) => response.writeHead(status).end(JSON.stringify(body));
    if (key && request.headers['x-api-key'] !== key) return say(403, { error: 'Clé inconnue' });
    const code = searchParams.get('code') ?? '';
    // Answered before the body is read, since parsing an empty body as JSON would fail.
    if (pathname === PATH.stats) {
      const { ticket = [] } = copies.get(code)?.backup.data ?? {};
      return say(200, { tickets: ticket.length, from: searchParams.get('from') });
    }
    const body = (await json(request)) as Upload;
    if (pathname === PATH.get) {
      const answer = give(code, body.password ?? '');
      return say(answer.status, answer.body);
    }
    if (pathname !== PATH.receive) return say(404, {});
    // Cloned, because `take` keeps the body's own backup and later partial uploads change it in
    // place.
    cloud.uploads.push(structuredClone(body));
    cloud.beforeAnswer();
    // Read after the hook, so that `beforeAnswer` can still refuse this very upload, and cleared
    // at once, so that the next one is taken.
    const { refusal } = cloud;
    cloud.refusal = null;
    if (refusal) return response.writeHead(refusal.status).end(refusal.body);
    take(body);
    say(200, { success: true, message: 'Reçu', backup_id: cloud.uploads.length });
  });
  server.listen(port, '127.0.0.1');
  // With port 0 the system picks a free port, which is known only from here on.
  await once(server, 'listening');
  cloud.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return cloud;
}
