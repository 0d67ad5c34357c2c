/*
 * Carries messages between the caller and a back office line that the device opens. Sending and
 * reading share one promise of that line: what is sent early waits for it, while a loop hands each
 * message read to the events until either side ends.
 */
import type { BackOfficeLine, LineEvents } from '../BackOfficeLine';
import type { DeviceApi, DeviceLine } from './DeviceApi';

export function backOfficeLineOver(device: () => DeviceApi): BackOfficeLine {
  return {
    open(events) {
      // Being async, this turns a throw of device() into a rejection, which ends in closed().
      const opening = (async () => device().backOffice.open())();
      const state = { isClosed: false };
      void listen(opening, events, state);
      const tell = (what: (line: DeviceLine) => unknown) => void opening.then(what).catch(() => {});
      return {
        send: (text) => tell((line) => line.send(text)),
        close() {
          state.isClosed = true;
          tell((line) => line[Symbol.dispose]());
        },
      };
    },
  };
}

async function listen(
  opening: Promise<DeviceLine>,
  events: LineEvents,
  state: { readonly isClosed: boolean },
): Promise<void> {
  try {
    const line = await opening;
    await line.opened();
    if (!state.isClosed) events.opened();
    for (let text = await line.read(); text !== null && !state.isClosed; text = await line.read())
      events.message(text);
    line[Symbol.dispose]();
  } catch {
    // Whatever ended it: the next try tells more.
  }
  if (!state.isClosed) events.closed();
}
