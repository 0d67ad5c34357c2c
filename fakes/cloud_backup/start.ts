import { startCloudBackup } from './startCloudBackup';

const [port = '4400'] = process.argv.slice(2);
const { address } = await startCloudBackup({ port: Number(port) });
console.log(`A cloud backup waits. Start the register with QUILLORA_CLOUD_BACKUP_ADDRESS=${address}`);
