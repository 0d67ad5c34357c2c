import { createInterface } from 'node:readline/promises';
import { type Fate, startPinPad } from './startPinPad';

const CHOICES: Record<string, Fate> = {
  '': 'paid',
  r: { declined: 'CardDeclined' },
  p: { declined: 'WrongPIN' },
  l: 'request lost',
  a: 'answer lost',
  s: 'silence',
};
const QUESTION =
  'Enter: the guest pays · r: card refused · p: wrong PIN · l: request lost · a: answer lost · s: silence\n> ';

const [host = '127.0.0.1', port = '4100', registerPort = '4102'] = process.argv.slice(2);
const keyboard = createInterface({ input: process.stdin, output: process.stdout });

const pad = await startPinPad({
  host,
  port: Number(port),
  registerPort: Number(registerPort),
  async guest({ type, amount, currency }, signal) {
    console.log(`\n${type} ${currency} ${amount}`);
    signal.addEventListener('abort', () => console.log('\nThe register gave it up.'));
    const key = await keyboard.question(QUESTION, { signal }).catch(() => '');
    return CHOICES[key.trim()] ?? 'paid';
  },
});
console.log(
  `A PIN pad waits at ${pad.address.host}:${pad.address.port}. In the register, set up a Nexi terminal there.`,
);
