import type { DisplayedContent } from '../../platform/CustomerDisplay';
import type { CustomerDisplayReceiverLink } from './customerDisplayProtocol';

/** What a display knows of its register. */
export type CustomerDisplayReceiverState = {
  /** The back office has given it none; it waits for it; it hears from it. */
  readonly status: 'non_lie' | 'attente' | 'connecte';
  readonly link: CustomerDisplayReceiverLink | null;
  readonly screen: DisplayedContent | null;
  readonly welcomeMessage: string | null;
  readonly welcomeSub: string | null;
  readonly currencySymbol: string | null;
  /** Since when it waits, in milliseconds since 1970. */
  readonly attenteDepuis: number | null;
};
