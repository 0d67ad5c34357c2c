import { messageOf } from './messageOf';

const MARK = 'Not opened: ';

/** For a line or a port to which nothing was sent yet. */
export function notOpened(error: unknown): Error {
  const message = messageOf(error);
  return new Error(message.startsWith(MARK) ? message : MARK + message);
}

/** Whether the device behind a failed line surely got nothing. */
export function wasNotOpened(error: unknown): boolean {
  return messageOf(error).startsWith(MARK);
}
