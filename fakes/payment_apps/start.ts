/*
 * Runs the fake payment apps with a person deciding what becomes of each payment.
 */
import { playGuest } from '../playGuest';
import { type Fate, startPaymentApps } from './startPaymentApps';

/**
 * The keys name the choices, the values are the fates that the server acts on. With "no answer"
 * the card is still charged.
 */
const decide = playGuest<Fate>({
  'the guest pays': 'paid',
  'card refused': { declined: 'Carte refusée' },
  'no answer': 'no answer',
});

const { address } = await startPaymentApps({
  port: Number(process.argv[2] ?? 8310),
  // The app's answer waits for this decision. A payment of 12.50 reads as 1250 cents.
  guest: ({ app, isRefund, amount, tip }) =>
    decide(`${app}: ${isRefund ? 'refund' : 'payment'} ${amount} cents, tip ${tip}`),
});
console.log('The payment apps wait. Start the register with them:');
console.log(`QUILLORA_APPS_ADDRESS=${address} QUILLORA_YAVIN_APP_HOST=pay npm start
In its settings, Payments, Payment methods, open the card's and switch on "Use card terminal", as "TapOnMobile" or
"Sorvak PAY".`);
