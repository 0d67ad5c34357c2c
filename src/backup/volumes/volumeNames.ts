import { i18n } from '../../i18n/i18n';
import { platform } from '../../platform/platform';

const CARD_NUMBER = /[0-9a-f]{4}-[0-9a-f]{4}(?=\/|$)/i;

/** What a volume is called that has no name of its own. */
export function getVolumeName(path: string): string {
  if (path === platform.files.external) return i18n.t('settings.system.storage.internal');
  const lower = path.toLowerCase();
  if (lower.includes('usb')) return `Clé USB ${/usb(\d+)/.exec(lower)?.[1] ?? ''}`.trim();
  if (lower.includes('sdcard')) return 'Carte SD externe';
  const number = path.split('/').find((part) => CARD_NUMBER.exec(part)?.[0] === part);
  if (number) return `Stockage externe ${number}`;
  if (path.includes('/mnt/media_rw/')) return 'Stockage externe';
  return path.split('/').pop() || 'Volume inconnu';
}

/** Without the register's own folder on it, where the path leads there. */
export function getVolumeRoot(path: string): string {
  const at = path.indexOf('/Android/data/');
  return at > 0 ? path.slice(0, at) : path;
}

/** The volume that a path means: itself, one that lies below it, or one on which it lies. */
export function findVolumeForPath<V extends { readonly path: string }>(
  volumes: readonly V[] | null,
  path: string | null,
): V | null {
  if (!volumes || !path) return null;
  return (
    volumes.find((volume) => volume.path === path) ??
    volumes.find((volume) => volume.path.startsWith(`${path}/`)) ??
    volumes.find((volume) => path.startsWith(`${volume.path}/`)) ??
    null
  );
}
