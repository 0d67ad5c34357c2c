/*
 * Runs the played Yavin terminal as a program of its own: each payment is put into one line of
 * text, and the fate chosen for it goes back to the terminal.
 */
import { playGuest } from '../playGuest';
import { type Fate, startYavinTerminal } from './startYavinTerminal';

const decide = playGuest<Fate>({
  'the guest pays': 'paid',
  'card refused': { declined: 'Carte refusée' },
  'answer lost': 'answer lost',
  silence: 'silence',
});

/**
 * Without an address as first argument, the terminal listens on the loopback address and is
 * reached from this machine only.
 */
const { host } = await startYavinTerminal({
  host: process.argv[2] ?? '127.0.0.1',
  guest: ({ transactionType, amount, giftAmount }, aborted) =>
    decide(`${transactionType} ${amount} cents, tip ${giftAmount}`, aborted),
});
console.log(`A Yavin terminal waits at ${host}. The register needs it in two of its settings:
Peripherals, Card terminal: choose "Yavin (API locale)", enter this address and save.
Payments, Payment methods: open the card's and switch on "Use card terminal", as a "Physical card terminal".`);
