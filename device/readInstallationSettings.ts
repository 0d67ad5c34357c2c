import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { INSTALLATION_SETTINGS, type InstallationSettings } from '../src/platform/InstallationSettings';

/** What the environment says goes before the file. */
export function readInstallationSettings(dataFolder: string): InstallationSettings {
  const written = readFile(join(dataFolder, 'settings.json'));
  const settings = INSTALLATION_SETTINGS.map((name) => {
    const variable = `QUILLORA_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
    return [name, process.env[variable] || written[name]] as const;
  });
  return Object.fromEntries(settings.filter(([, value]) => value));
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
