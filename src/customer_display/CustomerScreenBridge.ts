import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { followTypes } from '../data/followTypes';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { RealmService } from '../data/RealmService';
import type { ObjectStore } from '../data/store/ObjectStore';
import { i18n } from '../i18n/i18n';
import { platform } from '../platform/platform';
import { AfficheurService } from './AfficheurService';
import type { CustomerDisplayContent } from './CustomerDisplayContent';
import { CustomerDisplayContentService } from './CustomerDisplayContentService';
import { optionsPresentation } from './optionsPresentation';

const isPossible = () => platform.os === 'android';
const followSettings = followTypes('Configuration', 'Devise');

let last: CustomerDisplayContent | null = null;
/** The database whose settings are followed. */
let followed: ObjectStore | null = null;
let unfollow = [() => {}];

const showAgain = () => {
  if (last) CustomerScreenBridge.updateContent(last);
};

/** What changes the look of the screen shows at once, also in the middle of a sale. */
function follow(): void {
  const realm = RealmService.getReadable();
  if (realm === followed) return;
  followed = realm;
  for (const end of unfollow) end();
  unfollow = [
    CustomerDisplayContentService.subscribe(showAgain),
    i18n.subscribe(showAgain),
    followSettings(showAgain),
  ];
}

/** The second screen of the machine, which faces the customer. */
export const CustomerScreenBridge = {
  /** Whether there is one. */
  async isAvailable(): Promise<boolean> {
    return isPossible() && platform.customerDisplay.isSecondaryDisplayAvailable().catch(() => false);
  },

  updateContent(content: CustomerDisplayContent = {}): void {
    // Without its data the register can't say how the house looks.
    if (!isPossible() || !RealmService.isReady()) return;
    last = content;
    follow();
    const read = ConfigurationManagerService.getConfiguration;
    const afficheur = AfficheurService.getAfficheurClient();
    const { items = [], total = 0, amountPaid = 0, change = 0, amountDue = 0, highlightAmountDue } = content;
    platform.customerDisplay
      .updateContent({
        items,
        total,
        amountPaid,
        change,
        amountDue: Math.max(0, amountDue),
        highlightAmountDue: highlightAmountDue === true,
        logoPath: read('afficheur_logo_path') || null,
        ...optionsPresentation({
          contenuBo: CustomerDisplayContentService.getContenu(),
          configLocale: {
            theme: read('afficheur_theme'),
            accentColor: read('afficheur_accent_color'),
          },
          // In the middle of a sale, too: they come back if the register goes.
          messagesLocaux: {
            welcomeMessage: content.welcomeMessage || afficheur?.messageBienvenue,
            welcomeSub: content.welcomeSub ?? afficheur?.messageAttente,
          },
        }),
        currencySymbol: getDeviseActive().symbole,
        language: i18n.language,
      })
      .catch(() => {});
  },

  /** The screen steps aside for a payment app; false when it doesn't. */
  async pause(): Promise<boolean> {
    return isPossible() && platform.customerDisplay.pause().catch(() => false);
  },

  async resume(): Promise<boolean> {
    return isPossible() && platform.customerDisplay.resume().catch(() => false);
  },
};
