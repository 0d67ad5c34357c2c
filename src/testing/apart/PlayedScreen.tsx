import { createRef } from 'react';
import { createRoot } from 'react-dom/client';
import { vi } from 'vitest';
import { type Fate, playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import type { TicketPanelHandle } from '../../ticket_panel/TicketPanelHandle';
import type { PlayedRegister } from './PlayedRegister';

const nextRound = () => new Promise((resolve) => setImmediate(resolve));

/** So many rounds are for the disk; whoever still waits then waits for the clock. */
const PATIENCE = 1000;

/** The sale screen of a played register, whose buttons somebody presses. */
export class PlayedScreen {
  readonly panel = createRef<TicketPanelHandle>();
  readonly terminal = playWorldlineTerminal();
  /** Ends the payment for which a guest looks for the card. */
  guest: ((fate: Fate) => void) | null = null;
  /** Hears how much a card is asked for. */
  onCard = (_amount: number): void => {};

  readonly #own: PlayedRegister['own'];
  readonly #element = document.body.appendChild(document.createElement('div'));
  readonly #root = createRoot(this.#element);

  private constructor(
    own: PlayedRegister['own'],
    readonly hasTables: boolean,
  ) {
    this.#own = own;
    this.terminal.guest = ({ amountCents }) => {
      this.onCard(amountCents / 100);
      return new Promise((decide) => {
        this.guest = (fate) => {
          this.guest = null;
          decide(fate);
        };
      });
    };
    own.platform.worldlineTim = this.terminal.sdk;
  }

  static async open({ own, screens }: PlayedRegister, hasTables: boolean): Promise<PlayedScreen> {
    const { AroundScreen, TicketProvider, PaiementProvider, TicketPanel, TableKeeper } = screens!;
    await own.platform.keyValue.set('currentTicket', '');
    const screen = new PlayedScreen(own, hasTables);
    screen.#root.render(
      <AroundScreen>
        <TicketProvider>
          <PaiementProvider>
            <TicketPanel ref={screen.panel} tableManagementEnabled={hasTables} />
            <TableKeeper />
          </PaiementProvider>
        </TicketProvider>
      </AroundScreen>,
    );
    while (!screen.panel.current) await nextRound();
    await screen.settled();
    return screen;
  }

  async close(): Promise<void> {
    this.#root.unmount();
    await nextRound();
    this.#element.remove();
  }

  /** Whether the panel itself can be reached, and no dialog covers it. */
  get isFree(): boolean {
    return !this.#own.topLayer.get();
  }

  /** What can be pressed now, from top to bottom. */
  buttons(): HTMLButtonElement[] {
    const top = this.#own.topLayer.get() ?? this.#element;
    return [...top.querySelectorAll('button')].filter((button) => !button.disabled);
  }

  find(name: string | RegExp): HTMLButtonElement | undefined {
    return this.buttons().findLast((button) => {
      const text = button.getAttribute('aria-label') ?? button.textContent.replace(/\p{Co}/gu, '');
      return typeof name === 'string' ? text === name : name.test(text);
    });
  }

  /** Presses these buttons one after the other, up to the first that isn't there. */
  async press(...names: readonly (string | RegExp)[]): Promise<boolean> {
    for (const name of names) {
      const button = this.find(name);
      if (!button) return false;
      button.click();
      await this.settled();
    }
    return true;
  }

  /** Resolves once all is drawn and stored, or waits for somebody. */
  async settled(): Promise<void> {
    const { cartOperation, topLayer } = this.#own;
    for (let [round, calm] = [1, 0]; calm < 4; round++) {
      await nextRound();
      const level = topLayer.get()?.dataset.level;
      const isAsked = this.guest !== null || level === 'question' || level === 'confirmation';
      calm = isAsked || !cartOperation.isRunning() ? calm + 1 : 0;
      if (round % PATIENCE === 0) vi.advanceTimersByTime(100);
      if (round > 50 * PATIENCE) throw new Error('It never ends');
    }
  }
}
