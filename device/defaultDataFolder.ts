import { homedir } from 'node:os';
import { join } from 'node:path';

/** Where the system keeps what belongs to its user, so that a new copy of the program finds the sales again. */
export function defaultDataFolder(): string {
  const { XDG_DATA_HOME, LOCALAPPDATA } = process.env;
  if (process.platform === 'darwin') return join(homedir(), 'Library/Application Support/Quillora');
  if (process.platform === 'win32') return join(LOCALAPPDATA ?? homedir(), 'Quillora');
  return join(XDG_DATA_HOME || join(homedir(), '.local/share'), 'quillora');
}
