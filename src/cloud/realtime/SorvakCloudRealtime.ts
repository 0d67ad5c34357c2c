import type { Line } from '../../platform/BackOfficeLine';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { steadyInterval } from '../../platform/time/steadyInterval';
import { buildDeviceIdentityPayload } from '../client/buildDeviceIdentityPayload';
import { cloudEvents } from '../client/cloudEvents';
import { getJwt, readClaims } from '../client/deviceToken';
import { carryOut, type Neighbours } from './carryOut';

const SOON = 400;
const LATER = 6000;
const PING_SECONDS = 20;
const LONGEST_SILENCE = 45_000;

/** Who carries out what concerns them; null as long as the line is to stay closed. */
let neighbours: Neighbours | null = null;
let line: Line | null = null;
/** Counts the tries: whatever belongs to an earlier one no longer matters. */
let current = 0;
let next: { readonly timer: ReturnType<typeof setTimeout>; readonly due: number } | null = null;
let stopPing = () => {};

/** The back office's direct line to the register, on which it gives its orders. */
export const SorvakCloudRealtime = {
  /** Opens the line and keeps it open; returns the function that ends it. */
  init(those: Neighbours): () => void {
    neighbours = those;
    tryIn(SOON);
    const stops = [
      platform.foreground.onChange((isActive) => isActive && tryIn(SOON)),
      // Without the device it isn't even known whether the register is paired.
      platform.connection.onFound(() => tryIn(SOON)),
    ];
    return () => {
      neighbours = null;
      for (const stop of stops) stop();
      SorvakCloudRealtime.disconnect();
    };
  },

  /** Opens the line anew, with the token that the register has now. */
  requestReconnect(): void {
    SorvakCloudRealtime.disconnect();
    tryIn(SOON);
  },

  disconnect(): void {
    current++;
    stopPing();
    if (next) clearTimeout(next.timer);
    next = null;
    line?.close();
    line = null;
  },
};

/** Whoever asks for an earlier try gets it. */
function tryIn(delay: number): void {
  const due = Date.now() + delay;
  if (!neighbours || (next && next.due <= due)) return;
  if (next) clearTimeout(next.timer);
  const timer = setTimeout(() => {
    next = null;
    open().catch((error) => console.warn('[SorvakCloudRealtime] Connexion impossible:', messageOf(error)));
  }, delay);
  next = { timer, due };
}

async function open(): Promise<void> {
  if (!neighbours || line) return;
  const own = ++current;
  // A register that isn't paired yet opens the line when it is.
  if (!(await getJwt()) || own !== current) return;
  const opened = platform.backOfficeLine.open({
    opened: () => {
      greet(opened).catch((error) => {
        console.warn('[SorvakCloudRealtime] Connexion impossible:', messageOf(error));
        if (own === current) SorvakCloudRealtime.requestReconnect();
      });
    },
    message: (text) => own === current && hear(opened, text),
    closed() {
      if (own !== current) return;
      SorvakCloudRealtime.disconnect();
      tryIn(LATER);
    },
  });
  line = opened;
}

/** Only now: finding out who the register is tries its serial ports. */
async function greet(to: Line): Promise<void> {
  const client_meta = await buildDeviceIdentityPayload();
  token = await getJwt();
  to.send(JSON.stringify({ type: 'auth', token, client_meta }));
}

/** As whom the register has greeted: what that house orders no longer counts once the register has moved. */
let token: string | null = null;
let lastPong: number | null = null;

function hear(from: Line, text: string): void {
  const message = readMessage(text);
  if (message.type === 'pong') lastPong = Date.now();
  else if (message.type === 'ready') ping(from);
  void Promise.all([getJwt(), readClaims()]).then(([current, claims]) => {
    if (neighbours && current === token) carryOut(message, claims.device_type === 'afficheur', neighbours);
  });
}

function readMessage(text: string): Readonly<Record<string, unknown>> {
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
}

/** One that answered once and no longer does is gone, even if nobody said so. */
function ping(to: Line): void {
  stopPing();
  lastPong = null;
  stopPing = steadyInterval(() => {
    if (lastPong === null || Date.now() - lastPong <= LONGEST_SILENCE) return to.send('{"type":"ping"}');
    console.warn('[SorvakCloudRealtime] Aucun pong du serveur, reconnexion du WebSocket');
    SorvakCloudRealtime.requestReconnect();
  }, PING_SECONDS);
}

cloudEvents.on('paired', () => SorvakCloudRealtime.requestReconnect());
cloudEvents.on('unpaired', () => SorvakCloudRealtime.disconnect());
