import type { TextSettingKey } from '../data/settings/meaningOf';
import { platform } from '../platform/platform';
import { closeNexiDay, closeTimDay } from './closing/closeTerminalDay';
import { NexiOpiService } from './NexiOpiService';
import { nexiRecall } from './opi/nexiRecall';
import type { Recall } from './Recall';
import type { CardRefunds } from './refunds/CardRefunds';
import { nexiRefunds } from './refunds/nexiRefunds';
import { timRefunds } from './refunds/timRefunds';
import type { TpeDriver } from './TpeDriver';
import { timRecall } from './tim/timRecall';
import { WorldlineTimService } from './WorldlineTimService';
import { yavinRecall } from './yavin/yavinRecall';

type Model = {
  readonly label: string;
  readonly description: string;
  readonly icon: string;
  /** In messages. */
  readonly name: string;
  /** What somebody reads whose machine lacks what it takes to reach it, or who hasn't set it up. */
  readonly texts: {
    readonly unavailable: `settings.tpeSettings.errors.${'tim' | 'nexi'}NotAvailable`;
    readonly notSetUp: `services.tpeBalance.${'tpe' | 'nexi'}ConfigMissing`;
  };
  readonly driver: TpeDriver;
  /** Its driver knows how it stands. */
  readonly tellsState: boolean;
  /** Whether it can be driven from this kind of machine. */
  readonly isDrivenHere: () => boolean;
  readonly connection: Readonly<Record<'ipAddress' | 'port', TextSettingKey>> & {
    readonly terminalId?: TextSettingKey;
  };
  /** Whether a card can pay more than what is due. */
  readonly takesTips: boolean;
  readonly recall: Recall;
  /** By its driver, or as a Yavin terminal does it, which can be asked for the same once more. */
  readonly refunds: CardRefunds | 'yavin';
  /** What names the last payment when it is taken back as if it had never been; null where that can't be done. */
  readonly reversedBy: 'sequence' | 'reference' | null;
  /** It prints its last receipt once more, and tells which cards it takes. */
  readonly tellsMore: boolean;
  /** How its day is closed, and what the second part of its closing is; null where the register can't. */
  readonly closing: { readonly close: typeof closeNexiDay; readonly detail: 'receipt' | 'brands' } | null;
};

const THROUGH_TIM = {
  texts: {
    unavailable: 'settings.tpeSettings.errors.timNotAvailable',
    notSetUp: 'services.tpeBalance.tpeConfigMissing',
  },
  driver: WorldlineTimService,
  isDrivenHere: () => platform.os === 'android',
  connection: { terminalId: 'tim_terminal_id', ipAddress: 'tim_ip_address', port: 'tim_port' },
} as const;

/** Every kind of card terminal that can be chosen, and what tells it from the others. */
export const TERMINAL_MODELS = {
  worldline_tim: {
    label: 'Worldline TIM',
    description: 'Terminal Worldline via TIM SDK (réseau)',
    icon: 'wifi-outline',
    name: 'TIM',
    ...THROUGH_TIM,
    tellsState: true,
    takesTips: true,
    recall: timRecall,
    refunds: timRefunds,
    reversedBy: 'sequence',
    tellsMore: false,
    closing: { close: closeTimDay, detail: 'receipt' },
  },
  nexi_opi: {
    label: 'Nexi OPI',
    description: 'Terminal Nexi via protocole O.P.I (XML/TCP)',
    icon: 'card-outline',
    name: 'Nexi OPI',
    texts: {
      unavailable: 'settings.tpeSettings.errors.nexiNotAvailable',
      notSetUp: 'services.tpeBalance.nexiConfigMissing',
    },
    driver: NexiOpiService,
    tellsState: true,
    isDrivenHere: () => true,
    connection: { ipAddress: 'nexi_ip_address', port: 'nexi_port' },
    takesTips: false,
    recall: nexiRecall,
    refunds: nexiRefunds,
    reversedBy: null,
    tellsMore: true,
    closing: { close: closeNexiDay, detail: 'brands' },
  },
  /** Only payments and refunds go to it; whoever asks for its driver gets one that isn't connected. */
  yavin_local: {
    label: 'Yavin (API locale)',
    description: 'Terminal Yavin sur le réseau local (HTTP, port 16125)',
    icon: 'wifi-outline',
    name: 'Yavin',
    ...THROUGH_TIM,
    tellsState: false,
    takesTips: true,
    recall: yavinRecall,
    refunds: 'yavin',
    reversedBy: 'reference',
    tellsMore: false,
    closing: null,
  },
} as const satisfies Readonly<Record<string, Model>>;

/** As the setting `tpe_model` names them. */
export type TpeModel = keyof typeof TERMINAL_MODELS;

export const isTpeModel = (name: string | null | undefined): name is TpeModel =>
  Object.hasOwn(TERMINAL_MODELS, name ?? '');

/** One that isn't known is looked for as a Worldline terminal, which is then not there. */
export const knownTpeModel = (name: string | null | undefined): TpeModel =>
  isTpeModel(name) ? name : 'worldline_tim';

export const terminalModelOf = (name: string | null | undefined): Model =>
  TERMINAL_MODELS[knownTpeModel(name)];
