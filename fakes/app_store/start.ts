/*
 * Runs the fake app store by itself, on port 4500 unless the first argument names another.
 */
import { startAppStore } from './startAppStore';

const [port = '4500'] = process.argv.slice(2);
const store = await startAppStore({ port: Number(port) });
store.manifest = { releaseNotes: 'Les tickets partent plus vite en cuisine.' };
console.log(`An app store waits. Start the register with QUILLORA_APP_STORE_ADDRESS=${store.address}`);
