import { messageOf } from '../platform/messageOf';
import type { CustomerDisplayContent } from './CustomerDisplayContent';
import { CustomerDisplaySenderService } from './CustomerDisplaySenderService';
import { CustomerScreenBridge } from './CustomerScreenBridge';

/** A guest sees the change for at least so long, and so long when nothing else is sold. */
const SHORTEST_MS = 1500;
const LONGEST_MS = 8000;

let hold: ReturnType<typeof setTimeout> | undefined;
let heldUntil = 0;
/** What comes when the change has been seen. */
let deferred: CustomerDisplayContent | null = null;
/** What the guest reads, and what came before the change. */
let shown: CustomerDisplayContent | null = null;
let before: CustomerDisplayContent | null = null;

const aDesArticles = ({ items = [] }: CustomerDisplayContent) => items.length > 0;

const estEcranDeRendu = (content: CustomerDisplayContent) =>
  !aDesArticles(content) && Number(content.total) > 0 && Number(content.amountPaid) > 0;

function leverMaintien(): void {
  clearTimeout(hold);
  hold = undefined;
  deferred = null;
  heldUntil = 0;
}

function diffuser(content: CustomerDisplayContent): void {
  if (!estEcranDeRendu(content)) before = content;
  shown = content;
  CustomerScreenBridge.updateContent(content);
  try {
    CustomerDisplaySenderService.updateContent(content);
  } catch (error) {
    console.warn('[AfficheurReseau] Envoi impossible:', messageOf(error));
  }
}

/** Shows the whole sale on every screen that faces the guest. */
export const CustomerDisplayBroadcast = {
  updateContent(content: CustomerDisplayContent): void {
    if (estEcranDeRendu(content)) {
      leverMaintien();
      heldUntil = Date.now() + SHORTEST_MS;
      hold = setTimeout(() => {
        const next = deferred;
        leverMaintien();
        if (next) diffuser(next);
      }, LONGEST_MS);
    } else if (hold !== undefined) {
      if (!aDesArticles(content) || Date.now() < heldUntil) {
        deferred = content;
        return;
      }
      leverMaintien();
    }
    diffuser(content);
  },

  /** The sale wasn't stored after all: its bill comes back at once. */
  takeBackChange(): void {
    leverMaintien();
    if (before) diffuser(before);
  },

  /** After something else was tried on the second screen. */
  showAgain(): void {
    if (shown) diffuser(shown);
  },

  /** The built-in second screen steps aside for a payment app; false when there is none. Never fails. */
  pause: () => CustomerScreenBridge.pause(),

  resume: () => CustomerScreenBridge.resume(),
};
