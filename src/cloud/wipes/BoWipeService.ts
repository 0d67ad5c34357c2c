import { isAtRest, whenAtRest } from '../../cart/whenAtRest';
import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { createQueue } from '../../platform/createQueue';
import { deviceEvents } from '../../platform/deviceEvents';
import { Emitter } from '../../platform/Emitter';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { inCatalogueQueue } from '../catalogueQueue';
import { cloudEvents } from '../client/cloudEvents';
import { getBoSyncTier } from '../client/deviceState';
import { getAuthHeaders, getJwt } from '../client/deviceToken';
import { ifStillPaired } from '../client/ifStillPaired';
import { prepareNewBase } from '../replaceBase';
import { salesElsewhere } from '../salesElsewhere';
import { SorvakProgrammationSyncController } from '../sync/SorvakProgrammationSyncController';
import { SYNC_COMPLETE_EVENT } from '../sync/SYNC_COMPLETE_EVENT';
import { ackWipe, fetchWipePending } from './BoWipeApi';
import { purgeRealm } from './BoWipePurge';
import { isAhead, wipeState } from './wipeState';

type Events = {
  /** `full` when the catalogue went with the sales. */
  applied: { readonly full: boolean };
};

const events = new Emitter<Events>();
const acknowledgeInTurn = createQueue();
let isWaiting = false;

const warn = (what: string) => (error: unknown) => console.warn(`[BoWipe] ${what}:`, messageOf(error));

/** Erases the sales, or everything that is sold too, when the back office orders it and nobody is selling. */
export const BoWipeService = {
  /** Asks the back office, and carries out what it ordered once nobody is at work. True when there is an order. */
  async checkPending({ timeoutMs }: { readonly timeoutMs?: number } = {}): Promise<boolean> {
    const token = await getJwt();
    if (!token || (await getBoSyncTier()) === 'none') return false;
    const { ordered, applied } = await fetchWipePending(timeoutMs);
    const next = await ifStillPaired(token, async () => {
      const realm = RealmService.getRealm();
      if (wipeState.isNew()) await writeSurely(() => wipeState.takeOver(realm, applied));
      if (isAhead(ordered, wipeState.applied())) {
        await writeSurely(() => wipeState.order(realm, ordered));
        return 'apply';
      }
      return wipeState.isAckPending() || isAhead(wipeState.applied(), applied) ? 'acknowledge' : null;
    });
    if (next === 'acknowledge') await acknowledge();
    if (next === 'apply') await BoWipeService.applyIfIdle();
    return next === 'apply';
  },

  /** Carries out the order that waits, now or when nobody has been at work for a moment. True when that was now. */
  async applyIfIdle(): Promise<boolean> {
    if (!wipeState.pending()) return false;
    if (isAtRest() && (await applyNow())) return true;
    void applyLater();
    return false;
  },

  hasPending: () => wipeState.pending() !== null,

  on: events.on.bind(events) as typeof events.on,
};

async function applyLater(): Promise<void> {
  if (isWaiting) return;
  isWaiting = true;
  try {
    await whenAtRest();
  } finally {
    isWaiting = false;
  }
  await BoWipeService.applyIfIdle().catch(warn('application differee'));
}

/** False when there was nothing left to do, or somebody began to sell before it was this one's turn. */
async function applyNow(): Promise<boolean> {
  const wiped = await inCatalogueQueue(async () => {
    const isFull = () => wipeState.pending()!.full > wipeState.applied().full;
    if (!wipeState.pending() || !isAtRest()) return null;
    // Before: after a power cut they would bring the sales back to the other registers.
    await salesElsewhere.forget('wiped');
    if (isFull()) await prepareNewBase();
    if (!isAtRest()) return null;
    const full = isFull();
    await writeSurely(() => {
      const realm = RealmService.getRealm();
      purgeRealm(realm, { programmation: full });
      wipeState.noteApplied(realm, wipeState.pending()!);
    }, 'rebuild');
    await platform.keyValue.remove('currentTicket').catch(warn('panier'));
    await salesElsewhere.forget('wiped');
    events.emit('applied', { full });
    return { full };
  });
  if (!wiped) return false;
  await acknowledge().catch(warn('acquittement differe'));
  if (wiped.full && (await getBoSyncTier()) === 'full')
    SorvakProgrammationSyncController.requestSorvakProgrammationSync({
      forceFullCatalogPull: true,
      waitsForCart: true,
    }).catch(warn('resynchro catalogue'));
  return true;
}

/** An order that came meanwhile is acknowledged when it was carried out. */
function acknowledge(): Promise<void> {
  return acknowledgeInTurn(async () => {
    // Read together: a register that moves meanwhile must not tell the new house what the former one had ordered.
    const { token, headers, applied } = await inCatalogueQueue(async () => ({
      token: await getJwt(),
      headers: await getAuthHeaders(),
      applied: wipeState.applied(),
    }));
    await ackWipe(applied, headers);
    await ifStillPaired(token, async () => {
      if (!isAhead(wipeState.applied(), applied))
        await writeSurely(() => wipeState.noteAcknowledged(RealmService.getRealm()));
    });
  });
}

const lookAgain = () => {
  BoWipeService.checkPending().catch(warn('verification'));
};
cloudEvents.on('wipePending', lookAgain);
deviceEvents.on(SYNC_COMPLETE_EVENT, lookAgain);
