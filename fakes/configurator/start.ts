import { startConfigurator } from './startConfigurator';

const [port = '4600'] = process.argv.slice(2);
const { address, files } = await startConfigurator(Number(port));
console.log(`A configurator waits. Start the register with QUILLORA_CONFIGURATOR_ADDRESS=${address}`);
console.log(`It has these codes: ${[...files.keys()].join(', ')}`);
