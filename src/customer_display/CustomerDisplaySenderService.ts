import { cloudEvents } from '../cloud/client/cloudEvents';
import type { CustomerDisplayContent } from './CustomerDisplayContent';

/** Which display the back office gave the register; none of it after unpairing. */
export type LiaisonAfficheur = Readonly<Record<string, unknown>>;

/** The register's link to a second device that shows the sale to the customer. There is none yet. */
export const CustomerDisplaySenderService = {
  getStatus: (): 'non_configure' | 'recherche' | 'connecte' => 'non_configure',

  subscribe: (_listener: () => void) => () => {},

  /** Starts to look for the display; never fails. */
  async init(): Promise<void> {},

  async appliquerLiaison(_liaison: LiaisonAfficheur): Promise<void> {},

  updateContent(_content: CustomerDisplayContent): void {},
};

cloudEvents.on('unpaired', () => {
  CustomerDisplaySenderService.appliquerLiaison({}).catch((error) =>
    console.warn('[CustomerDisplay] liaison:', error),
  );
});
