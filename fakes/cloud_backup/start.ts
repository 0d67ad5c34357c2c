/*
 * Runs the backup service by itself with one restaurant's backup already in it, for a register to
 * fetch. The address is printed only once that copy is in place.
 */
import { makeBackup } from '../restaurant/makeBackup';
import { startCloudBackup } from './startCloudBackup';

const COPY = { code: 'ZX98YW76', password: 'demo' };

const [port = '4400'] = process.argv.slice(2);
const { address, copies } = await startCloudBackup({ port: Number(port) });
const { text } = await makeBackup({ weeks: 1 });
// Parsed first, because the service turns what it keeps into JSON again when it hands it out.
copies.set(COPY.code, { password: COPY.password, backup: JSON.parse(text) });
console.log(`A cloud backup waits. Start the register with QUILLORA_CLOUD_BACKUP_ADDRESS=${address}`);
console.log(
  `It keeps a restaurant's register: device code ${COPY.code}, password ${COPY.password}. Claire Rochat's PIN is 4711.`,
);
