import { detectDeviceLanguage } from '../../i18n/detectDeviceLanguage';
import type { CustomerScreenParams } from '../../platform/CustomerDisplay';
import { GUEST_LINK_PATH } from '../../platform/link/addresses';

export type RegisterContents = {
  get(): CustomerScreenParams;
  subscribe(listener: () => void): () => void;
};

const AGAIN_MS = 1000;
/** How the house looked last: shown until a register speaks. */
const AT_REST = 'guestAtRest';

const NO_SALE = {
  items: [],
  total: 0,
  amountPaid: 0,
  change: 0,
  amountDue: 0,
  highlightAmountDue: false,
};

const UNKNOWN_HOUSE: CustomerScreenParams = {
  ...NO_SALE,
  welcomeMessage: null,
  welcomeSub: null,
  theme: 'light',
  accentColor: '#1968F1',
  logoPath: null,
  visuels: [],
  dureeVisuelMs: 0,
  visuelsPendantVente: false,
  currencySymbol: '',
  language: detectDeviceLanguage(),
};

/** Hears what the register shows. Once it has gone, the house's welcome comes back, and no old bill stays. */
export function followRegister(): RegisterContents {
  const listeners = new Set<() => void>();
  let atRest = localStorage.getItem(AT_REST);
  // An earlier version may have known less.
  let shown: CustomerScreenParams = { ...UNKNOWN_HOUSE, ...JSON.parse(atRest ?? '{}') };

  function show(content: CustomerScreenParams | null): void {
    shown = content ?? { ...shown, ...NO_SALE };
    const house = JSON.stringify({ ...shown, ...NO_SALE });
    if (house !== atRest) localStorage.setItem(AT_REST, house);
    atRest = house;
    for (const listener of listeners) listener();
  }

  function listen(): void {
    const link = new WebSocket(location.origin.replace('http', 'ws') + GUEST_LINK_PATH + location.search);
    link.onmessage = ({ data }) => show(JSON.parse(data));
    link.onclose = () => {
      show(null);
      setTimeout(listen, AGAIN_MS);
    };
  }

  listen();
  return {
    get: () => shown,
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
