/*
 * Runs the fake PIN pad with a person playing the guests, and prints how to connect a register to
 * it.
 */
import { playGuest } from '../playGuest';
import { type Fate, startPinPad } from './startPinPad';

/**
 * The pad also calls the register, on the third argument's port; it is always passed on, so the
 * default 4112 of `startPinPad` does not apply here.
 */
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
  // The signal tells that the register gave the payment up; the pad then answers without waiting
  // for the decision.
  guest: ({ type, amount, currency }, aborted) => decide(`${type} ${currency} ${amount}`, aborted),
});
console.log(`A PIN pad waits at ${pad.address.host}:${pad.address.port}. The register needs it in two of its settings:
Peripherals, Card terminal: choose "Nexi OPI", enter this address and save.
Payments, Payment methods: open the card's and switch on "Use card terminal", as a "Physical card terminal".`);
