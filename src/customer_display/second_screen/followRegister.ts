import { detectDeviceLanguage } from '../../i18n/detectDeviceLanguage';
import { isLanguage } from '../../i18n/Language';
import type { CustomerScreenParams } from '../../platform/CustomerDisplay';
import { GUEST_LINK_PATH } from '../../platform/link/addresses';
import { fieldsOf, sanitizeContent, textField } from '../link/customerDisplayProtocol';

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

/** Hears what the register shows. Once it has gone, the house's welcome comes back, and no old bill stays. */
export function followRegister(): RegisterContents {
  const listeners = new Set<() => void>();
  let atRest = localStorage.getItem(AT_REST);
  let shown = readContent(JSON.parse(atRest ?? '{}'));

  function show(content: CustomerScreenParams | null): void {
    shown = content ?? { ...shown, ...NO_SALE };
    const house = JSON.stringify({ ...shown, ...NO_SALE });
    if (house !== atRest) localStorage.setItem(AT_REST, house);
    atRest = house;
    for (const listener of listeners) listener();
  }

  function listen(): void {
    const link = new WebSocket(location.origin.replace('http', 'ws') + GUEST_LINK_PATH + location.search);
    link.onmessage = ({ data }) => {
      const told: unknown = JSON.parse(data);
      show(told ? readContent(told) : null);
    };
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

/**
 * What the window is told, made fit to be drawn: while the register restarts, another program may have its port. What is
 * missing looks like a house that nobody knows yet.
 */
function readContent(told: unknown): CustomerScreenParams {
  const { theme, accentColor, logoPath, visuels, dureeVisuelMs, visuelsPendantVente, ...given } =
    fieldsOf(told);
  return {
    ...sanitizeContent(told),
    theme: theme === 'dark' ? theme : 'light',
    accentColor: textField(accentColor) ?? '#1968F1',
    logoPath: textField(logoPath),
    visuels: (Array.isArray(visuels) ? visuels : []).filter((address) => textField(address)),
    dureeVisuelMs: Number(dureeVisuelMs) || 0,
    visuelsPendantVente: visuelsPendantVente === true,
    currencySymbol: textField(given.currencySymbol) ?? '',
    language: isLanguage(given.language) ? given.language : detectDeviceLanguage(),
  };
}
