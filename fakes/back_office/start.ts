/*
 * Runs the fake back office by itself and prints a pairing code for each kind of device.
 */
import { startBackOffice } from './startBackOffice';

const [port = '4300'] = process.argv.slice(2);
const { address, house, pairings } = await startBackOffice({ port: Number(port) });
console.log(`A back office waits. Start the register with QUILLORA_BACK_OFFICE_ADDRESS=${address}
Code of a register: ${pairings.codeFor({ house })}, of a customer display: ${pairings.codeFor({ house, isDisplay: true })}`);
