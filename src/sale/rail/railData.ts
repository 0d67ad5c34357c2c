/*
 * Gathers the stored settings and the active discounts into one object from which the rail is
 * built. The reading is remembered for the record types it names, and railData wraps it with a
 * fallback. Since forget and subscribe are handed on from the inner reading, whoever follows
 * railData follows those same records.
 */
import { answerOr } from '../../data/answerOr';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { type Remembered, remembered } from '../../data/remembered';
import { isOn } from '../../data/settings/isOn';
import { readSetting } from '../../data/settings/readSetting';
import { remisesActives } from '../../payment_modes/remisesActives';
import { parseRailConfig } from './parseRailConfig';
import type { RailEntry } from './RailEntry';
import type { RemiseDuRail } from './RailShortcut';

type RailData = {
  readonly entries: readonly RailEntry[];
  readonly remisesById: ReadonlyMap<string, RemiseDuRail>;
  /** The edge of the screen at which the ticket panel and the rail stand. */
  readonly side: 'left' | 'right';
  readonly takeawayEnabled: boolean;
  readonly cashDrawerMode: string;
};

/**
 * One shared object, so that repeated failures give the same entries and map, and memos that
 * depend on them hold.
 */
const UNREADABLE: RailData = {
  entries: [],
  remisesById: new Map(),
  side: 'right',
  takeawayEnabled: true,
  cashDrawerMode: 'desactive',
};

/**
 * Both record types must be named: the settings come from one, the discounts from the other.
 */
const read = remembered(
  ['Configuration', 'Remise'],
  (): RailData => ({
    entries: parseRailConfig(loadRealmConfig('cashier_action_rail')),
    remisesById: new Map(remisesActives().map((remise) => [remise.id, remise])),
    side: readSetting('ticket_position') === 'left' ? 'left' : 'right',
    takeawayEnabled: isOn('takeaway_mode_enabled'),
    cashDrawerMode: readSetting('cash_drawer_mode'),
  }),
);

/** Everything stored that shapes the action rail; an empty one when it can't be read. */
export const railData: Remembered<RailData> = Object.assign(
  () => answerOr(UNREADABLE, 'useActionRailConfig lecture:', read),
  { forget: read.forget, subscribe: read.subscribe },
);
