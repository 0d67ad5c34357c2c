import { playGuest } from '../playGuest';
import { type Fate, startPinPad } from './startPinPad';

const [host = '127.0.0.1', port = '4100', registerPort = '4102'] = process.argv.slice(2);
const decide = playGuest<Fate>({
  'the guest pays': 'paid',
  'card refused': { declined: 'CardDeclined' },
  'wrong PIN': { declined: 'WrongPIN' },
  'request lost': 'request lost',
  'answer lost': 'answer lost',
  silence: 'silence',
});

const pad = await startPinPad({
  host,
  port: Number(port),
  registerPort: Number(registerPort),
  guest: ({ type, amount, currency }, aborted) => decide(`${type} ${currency} ${amount}`, aborted),
});
console.log(
  `A PIN pad waits at ${pad.address.host}:${pad.address.port}. In the register, set up a Nexi terminal there.`,
);
