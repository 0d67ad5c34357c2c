import { getDeviseActive } from '../../data/money/getDeviseActive';
import { inCents } from '../../terminals/inCents';

type Told = {
  /** In cents. Some terminals count the tip in it; nothing or 0 says nothing. */
  readonly cents: number | null | undefined;
  /** A terminal may name the guest's own currency, and the amount is one in it then. */
  readonly currency?: string | null | undefined;
};

/** What a card has paid of the amount that it was asked for: a prepaid one may hold less. */
export function amountTaken(asked: number, { cents, currency }: Told) {
  const whole = inCents(Math.abs(asked));
  const isOwn = !currency || currency === getDeviseActive().code;
  const isPart = isOwn && Boolean(cents && cents > 0 && cents < whole);
  return { montant: (Math.sign(asked) * (isPart ? cents! : whole)) / 100, isPart };
}
