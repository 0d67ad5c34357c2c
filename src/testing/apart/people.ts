import type { PlayedRegister } from './PlayedRegister';

type Act = {
  /** Beside the others; 2 if it isn't said. */
  readonly often?: number;
  /** Whether the screen offers it now. */
  readonly can: (at: PlayedRegister) => unknown;
  /** `y` chooses among what is there. */
  readonly act: (at: PlayedRegister, y: number) => unknown;
};

const TABLES = ['1', '2'] as const;
const vat = { tauxTva: 8.1 };
const PAY = /^(Payer|Finaliser)$/;
const OTHER_ORDERS = /^(Table|En attente)$/;

const isFree = ({ screen, own }: PlayedRegister) => screen.isFree && !own.cartOperation.isRunning();
const hasDishes = (at: PlayedRegister) => isFree(at) && at.cart.hasItems;
const sees = (name: string | RegExp) => (at: PlayedRegister) => !at.screen.isFree && at.screen.find(name);
const press = (...names: readonly (string | RegExp)[]): Act => ({
  can: sees(names[0]!),
  act: ({ screen }) => screen.press(...names),
});
/** Presses one of the buttons with such a text. */
const choose = (at: PlayedRegister, name: RegExp, y: number) => {
  const found = at.screen.buttons().filter(({ textContent }) => name.test(textContent));
  found[y % found.length]?.click();
};

let served = 0;

/** What people do before a register, and leave half done. */
export const people: Readonly<Record<string, Act>> = {
  sit: {
    often: 3,
    can: isFree,
    act: ({ screen }, y) => screen.panel.current!.openTable(TABLES[y % TABLES.length]!),
  },
  /** Any order that waits; with dishes in the cart already, both become one. */
  takeUp: {
    can: (at) => isFree(at) && at.open.length > 0 && at.screen.find(OTHER_ORDERS),
    async act(at, y) {
      await at.screen.press(OTHER_ORDERS);
      choose(at, /\d\.\d\d/, y);
    },
  },
  /** Each dish has a name that nothing else has. */
  serve: {
    often: 1,
    can: isFree,
    act({ own, guests }, y) {
      const quantity = 1 + (y % 3);
      const libelle = `PLAT ${served++}`;
      guests.orders(libelle, quantity);
      const sousArticles = [{ libelle, quantite: 1, prixUnitaire: 0 }];
      own.ticketActions.addItem({ id: 'cafe', nom: 'x', prix: 4, sousArticles }, quantity, null, vat);
    },
  },
  send: { often: 3, can: hasDishes, act: ({ screen }) => screen.panel.current!.saveTicket() },
  nameTable: {
    can: ({ own }) => own.topLayer.get()?.textContent.includes('Sélection de table'),
    act: ({ screen }, y) => screen.press(TABLES[y % TABLES.length]!, 'Confirmer'),
  },
  leave: {
    often: 1,
    can: (at) => isFree(at) && at.cart.tableNumber,
    act: ({ screen }) => screen.panel.current!.deselectTable(),
  },
  move: {
    can: (at) => isFree(at) && at.cart.tableNumber && at.cart.currentPendingTicketId,
    act: ({ screen }, y) =>
      screen.press('Actions', 'Transfert de table', TABLES[y % TABLES.length]!, 'Transférer'),
  },
  moveDish: {
    can: (at) => isFree(at) && at.cart.tableNumber && at.cart.hasItems,
    act: ({ screen }, y) =>
      screen.press(/^Modifier l'article/, 'Transférer', TABLES[y % TABLES.length]!, 'Transférer'),
  },
  deleteOrder: {
    often: 1,
    can: (at) => isFree(at) && at.cart.currentPendingTicketId,
    act: ({ own }) => own.supprimerCommande(),
  },

  pay: { often: 4, can: hasDishes, act: ({ screen }) => screen.panel.current!.openPayment() },
  payAtOnce: { often: 1, can: hasDishes, act: ({ screen }) => screen.panel.current!.payQuickly() },
  payAll: press(PAY),
  payPart: {
    often: 4,
    can: sees(/^CHF/),
    act: ({ screen }, y) => screen.press(/^CHF/, String(1 + (y % 9)), 'Confirmer', PAY),
  },
  payTooMuch: press('100', PAY),
  payByCard: { can: sees('terminal'), act: ({ screen }) => screen.press('terminal', PAY) },
  guestHasCard: {
    can: ({ screen }) => screen.guest,
    act: ({ screen }, y) => screen.guest!(y % 4 ? 'paid' : { declined: 'DECLINED_GENERIC' }),
  },
  giveBack: press('Supprimer ce paiement', 'Supprimer'),
  closeSuccess: {
    can: ({ screen }) => !screen.isFree && !screen.guest && screen.buttons().length === 0,
    act: ({ own }) => own.successCard.close(),
  },

  split: press('Séparer la note'),
  shareAlike: press('Par convives'),
  divide: press("Diviser l'article", /^Diviser en/),
  choose: { can: sees('Payer le reste'), act: (at, y) => choose(at, /\d\.\d\d$/, y) },
  payChosen: press(/^(Encaisser|Payer la part)/),
  payRest: press('Payer le reste'),
  hold: press('Remettre en attente'),

  back: press(/^(Fermer|Annuler|Retour à la table)$/),
  agree: press(/^(OK|Fusionner|Tout fusionner|Argent rendu|Envoyer et quitter|Confirmer)$/),
};

/** What the screen offers now. */
export const offered = (at: PlayedRegister): string[] =>
  Object.keys(people).filter((name) => people[name]!.can(at));
