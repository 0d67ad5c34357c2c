import { newWebSocketRpcSession } from 'capnweb';
import { Emitter } from '../Emitter';
import type { Platform } from '../platform';
import { LINK_KEY, LINK_PATH, LONGEST_MESSAGE, TAKEN_OVER } from './addresses';
import type { DeviceDoor } from './DeviceApi';
import { databaseOver } from './databaseOver';
import { greetDevice } from './greetDevice';
import { nextTextOver } from './nextTextOver';
import { platformOver } from './platformOver';

type Entered = NonNullable<Awaited<ReturnType<DeviceDoor['enter']>>>;

type Options = {
  /** Sends another page away if it has the register. */
  readonly takeOver: boolean;
  /** Another page has sent this one away. */
  readonly onTakenOver: () => void;
};

/** The machine of this page; null when another page has the register. */
export async function enterRegister({ takeOver, onTakenOver }: Options): Promise<Platform | null> {
  const events = new Emitter<Record<'lost' | 'found', void>>();
  let entered: Entered | null = null;
  let reopening: Promise<void> | undefined;
  let link: WebSocket | undefined;
  // The browser may keep a page that was left, and the page would keep the register.
  addEventListener('pagehide', () => link?.close());

  async function enter(takeOver: boolean): Promise<Entered | null> {
    const opened = new WebSocket(`${location.origin.replace('http', 'ws')}${LINK_PATH}`);
    link = opened;
    opened.addEventListener('close', ({ code }) => {
      // One that was given up may end long after the next one stands.
      if (!entered || link !== opened) return;
      entered = null;
      if (code === TAKEN_OVER) onTakenOver();
      events.emit('lost');
    });
    await greetDevice(opened, localStorage.getItem(LINK_KEY) ?? '');
    const door = newWebSocketRpcSession(opened, undefined, {
      limits: { maxMessageSize: LONGEST_MESSAGE },
    }) as unknown as DeviceDoor & Disposable;
    const answer = await door.enter(takeOver);
    // Letting go of the door closes the link.
    if (!answer) door[Symbol.dispose]();
    return answer;
  }

  async function reopen(): Promise<void> {
    entered = await enter(false);
    if (entered) events.emit('found');
    else onTakenOver();
  }

  function present(): Entered {
    if (!entered) throw new Error('The device is gone');
    return entered;
  }

  entered = await enter(takeOver);
  if (!entered) return null;
  const device = () => present().device;
  return platformOver(
    device,
    {
      get isOpen() {
        return entered !== null;
      },
      async reopen() {
        if (entered) return;
        reopening ??= reopen().finally(() => {
          reopening = undefined;
        });
        await reopening;
      },
      onLost: (listener) => events.on('lost', listener),
      onFound: (listener) => events.on('found', listener),
    },
    databaseOver(device, present),
    nextTextOver(() => present().pass),
  );
}
