/*
 * Serves the two prepared configurations for trying out a register by hand, on the port given as
 * first argument or else 4600.
 */
import { startConfigurator } from './startConfigurator';

const [port = '4600'] = process.argv.slice(2);
const { address } = await startConfigurator(Number(port));
console.log(`A configurator waits. Start the register with QUILLORA_CONFIGURATOR_ADDRESS=${address}`);
console.log("The code REST-2025 gives a Swiss restaurant: Claire Rochat's PIN is 4711.");
console.log("The code CAFE-2025 gives a French café: Julien Moreau's PIN is 9876.");
