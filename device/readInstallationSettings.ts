import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { INSTALLATION_SETTINGS, type InstallationSettings } from '../src/platform/InstallationSettings';

/** What the page may know of them. */
export function readInstallationSettings(dataFolder: string): InstallationSettings {
  const read = settingsOf(dataFolder);
  const settings = INSTALLATION_SETTINGS.map((name) => [name, read(name)] as const);
  return Object.fromEntries(settings.filter(([, value]) => value));
}

/** The program that installs a new version. The page can neither read nor choose it. */
export const readInstallCommand = (dataFolder: string): string | undefined =>
  settingsOf(dataFolder)('installCommand') || undefined;

/** What the environment says goes before the file. */
function settingsOf(dataFolder: string): (name: string) => string | undefined {
  const written = readFile(join(dataFolder, 'settings.json'));
  return (name) => {
    const variable = `QUILLORA_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
    return process.env[variable] || written[name];
  };
}

function readFile(path: string): Record<string, string> {
  if (!existsSync(path)) return {};
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch {
    // The parser's own message quotes the file, which may hold passwords.
    throw new Error(`${path} is not valid JSON`);
  }
}
