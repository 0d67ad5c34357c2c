export type DisplayedLine = { readonly libelle: string; readonly quantity: number; readonly total: number };

/** What a display shows of a sale. */
export type DisplayedContent = {
  readonly items: readonly DisplayedLine[];
  readonly total: number;
  readonly amountPaid: number;
  readonly change: number;
  readonly amountDue: number;
  readonly highlightAmountDue: boolean;
  /** Shown while there is no sale, also after the register has gone. */
  readonly welcomeMessage: string | null;
  readonly welcomeSub: string | null;
};

/** What a second screen shows, and how it looks. */
export type CustomerScreenParams = DisplayedContent & {
  readonly theme: 'light' | 'dark';
  readonly accentColor: string;
  readonly logoPath: string | null;
  /** The addresses of pictures, and how long each is shown; 0 leaves that to the screen. */
  readonly visuels: readonly string[];
  readonly dureeVisuelMs: number;
  readonly visuelsPendantVente: boolean;
  /** Written beside amounts. */
  readonly currencySymbol: string;
  readonly language: string;
};

/** The screen of this machine that faces the guest: a built-in one, or a window on a second monitor. */
export interface CustomerDisplay {
  isSecondaryDisplayAvailable(): Promise<boolean>;
  /** What is shown stays until the next call, or until the register goes. */
  updateContent(content: CustomerScreenParams): Promise<void>;
  /** The screen steps aside for an app that needs it; false when it doesn't. */
  pause(): Promise<boolean>;
  resume(): Promise<boolean>;
}
