import { playGuest } from '../playGuest';
import { type Fate, startYavinTerminal } from './startYavinTerminal';

const decide = playGuest<Fate>({
  'the guest pays': 'paid',
  'card refused': { declined: 'Carte refusée' },
  'answer lost': 'answer lost',
  silence: 'silence',
});

const { host } = await startYavinTerminal({
  host: process.argv[2] ?? '127.0.0.1',
  guest: ({ transactionType, amount, giftAmount }, aborted) =>
    decide(`${transactionType} ${amount} cents, tip ${giftAmount}`, aborted),
});
console.log(`A Yavin terminal waits at ${host}. In the register, set up a Yavin terminal there.`);
