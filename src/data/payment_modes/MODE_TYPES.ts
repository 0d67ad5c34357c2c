import type { TextKey } from '../../i18n/TextKey';

type ModeType = {
  /** Of a mode for which none is chosen, and the icon set that it belongs to. */
  readonly icone: string;
  readonly library: 'ionicons' | 'material';
  /** One that can't be made any more has no name. */
  readonly text: TextKey | null;
  /** Whether a restaurant can make modes of this type. */
  readonly isOffered: boolean;
  /** Notes and coins, or what a card terminal takes. */
  readonly money?: 'cash' | 'card';
};

/** Every type of payment mode, and all that tells it from the others. Those for tips are the system's own. */
export const MODE_TYPES = {
  especes: {
    icone: 'cash',
    library: 'ionicons',
    text: 'settings.payments.types.cash',
    isOffered: true,
    money: 'cash',
  },
  especes_devise: {
    icone: 'currency-exchange',
    library: 'material',
    text: 'settings.payments.types.cashCurrency',
    isOffered: true,
    money: 'cash',
  },
  carte: {
    icone: 'card',
    library: 'ionicons',
    text: 'settings.payments.types.card',
    isOffered: true,
    money: 'card',
  },
  cheque: { icone: 'receipt', library: 'ionicons', text: null, isOffered: false },
  virement: {
    icone: 'swap-horizontal',
    library: 'ionicons',
    text: 'settings.payments.types.transfer',
    isOffered: true,
  },
  autre: {
    icone: 'ellipsis-horizontal',
    library: 'ionicons',
    text: 'settings.payments.types.other',
    isOffered: true,
  },
  pourboire_especes: {
    icone: 'heart',
    library: 'ionicons',
    text: 'modals.paymentsList.tipCash',
    isOffered: false,
  },
  pourboire_tpe: {
    icone: 'heart',
    library: 'ionicons',
    text: 'modals.paymentsList.tipTpe',
    isOffered: false,
    money: 'card',
  },
} as const satisfies Readonly<Record<string, ModeType>>;

/** None for a type that this version doesn't know. */
export const modeTypeOf = (type: string | null | undefined): ModeType | undefined =>
  Object.hasOwn(MODE_TYPES, type ?? '') ? MODE_TYPES[type as keyof typeof MODE_TYPES] : undefined;

/** The system's own modes are those for tips. */
export const isSystemMode = (type: string): boolean => type.startsWith('pourboire');
