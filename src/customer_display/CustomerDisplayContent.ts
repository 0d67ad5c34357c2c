import type { DisplayedContent } from '../platform/CustomerDisplay';

/** What the guest sees of a sale. What is absent stays empty. */
export type CustomerDisplayContent = {
  readonly [Part in keyof DisplayedContent]?: NonNullable<DisplayedContent[Part]>;
};
