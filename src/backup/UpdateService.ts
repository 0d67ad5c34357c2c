/*
 * Asks the app store for the latest version and fetches its package into the caches folder.
 * `checkForUpdate` first learns the installed version from the platform, then `askAppStore`
 * compares it with the manifest and builds the offer. `downloadApk` takes the address and version
 * from that offer, clears out other packages and answers path and digest; comparing the digest
 * with the announced one is left to the caller. A failed check is answered as a value, whereas a
 * failed download throws.
 */
import { appManifest } from '../appManifest';
import { TextError } from '../i18n/TextError';
import { fetchWithTimeout } from '../platform/fetchWithTimeout';
import { isSafeAddress } from '../platform/isSafeAddress';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';

export type AvailableUpdate = {
  readonly available: true;
  readonly version: string;
  readonly minVersion: string | null;
  readonly mandatory: boolean;
  /** The operator is told without asking. */
  readonly shouldAutoNotify: boolean;
  readonly downloadUrl: string;
  readonly description: string | null;
  /** Of the package; without it nothing is installed. */
  readonly sha256: string | null;
};

/**
 * `available: false` without an error means that the store offers nothing newer; with one, the
 * check could not be made.
 */
export type UpdateInfo = AvailableUpdate | { readonly available: false; readonly error?: string };

type OnProgress = (received: number, total: number) => void;

const LONGEST_CHECK_MS = 60_000;
const NO_CACHE = { 'Cache-Control': 'no-cache, no-store, must-revalidate', Pragma: 'no-cache' };

/**
 * Starts as the version built into the app. Each check replaces it with what the installer
 * reports, and the comparisons use it from then on.
 */
let currentVersion: string = appManifest.version;

/**
 * Numbers, objects and the empty string all become null, so a malformed manifest field counts as a
 * missing one.
 */
const filledText = (value: unknown): string | null => (typeof value === 'string' && value) || null;

/** Newer versions of the register, from its maker's app store. */
export const UpdateService = {
  /** The installed one, as far as is known. */
  getCurrentVersion: (): string => currentVersion,

  /** A part that isn't a number counts as 0, like a missing one. */
  compareVersions(one: string, other: string): -1 | 0 | 1 {
    const [first, second] = [one, other].map((version) =>
      version.split('.').map((part) => Number(part) || 0),
    );
    // Goes on to the end of the longer version: 1.7.5 against 1.7.10 differs in the third place by
    // -5 and gives -1, while 1.7 against 1.7.0 finds no difference.
    for (let place = 0; place < Math.max(first!.length, second!.length); place++) {
      const difference = (first![place] ?? 0) - (second![place] ?? 0);
      if (difference !== 0) return difference < 0 ? -1 : 1;
    }
    return 0;
  },

  async checkForUpdate(): Promise<UpdateInfo> {
    try {
      // Without an installer, or with an empty answer, the version known so far stays. A failure
      // here doesn't stop the check either.
      currentVersion = (await platform.apkInstaller?.getAppVersion()) || currentVersion;
    } catch (error) {
      console.warn('Version installée inconnue:', error);
    }
    // Asked after every change of the screen: an installation without updates is no fault.
    if (!platform.settings.appStoreAddress)
      return { available: false, error: new TextError('updateModal.errors.noAddress').message };
    try {
      // The `await` matters: without it a rejection would bypass the `catch` and reach the caller.
      return await askAppStore(platform.settings.appStoreAddress);
    } catch (error) {
      console.error('Erreur lors de la vérification des mises à jour:', error);
      return { available: false, error: messageOf(error) };
    }
  },

  /** Answers where the package lies, with its SHA-256; it is the only one that is kept. */
  async downloadApk(
    url: string,
    onProgress: OnProgress | null,
    version: string,
  ): Promise<{ readonly path: string; readonly sha256: string }> {
    if (!isSafeAddress(url)) throw new TextError('updateModal.errors.unsafeAddress');
    // The version comes from the manifest and becomes part of a path. A version 2.0/b gives
    // Quillora_2.0_b.apk, so it can't lead into another folder.
    const name = `Quillora_${version}.apk`.replace(/[^\w.-]/g, '_');
    await UpdateService.cleanOldApks(name);
    // Asked beforehand as a substitute for downloads that don't tell their total. If it stays
    // unknown too, the listener is given 0.
    const announced = await UpdateService.getFileSize(url);
    const path = `${platform.files.caches}/${name}`;
    const { status, sha256 } = await platform.files.download({
      url,
      path,
      onProgress: (received, total) => {
        if (received || total) onProgress?.(received, total || announced || 0);
      },
    });
    if (status !== 200 || !sha256) throw new Error(`Erreur de téléchargement: ${status}`);
    return { path, sha256 };
  },

  /** Answers how many packages there were besides the spared one. */
  async cleanOldApks(spared: string): Promise<number> {
    // A folder that can't be listed counts as empty, and a package that can't be deleted is only
    // logged, so tidying up never prevents a download.
    const files = await platform.files.list(platform.files.caches).catch(() => []);
    const old = files.filter(({ name }) => /^Quillora_.*\.apk$/.test(name) && name !== spared);
    for (const { path } of old)
      await platform.files.delete(path).catch((error) => console.warn('Ancien paquet non supprimé:', error));
    return old.length;
  },

  async getFileSize(url: string): Promise<number | null> {
    try {
      const { headers } = await platform.http.request({ url, method: 'HEAD' });
      // A missing or unreadable length parses to NaN, which becomes null just as 0 does.
      return Number.parseInt(headers['content-length'] ?? '', 10) || null;
    } catch {
      return null;
    }
  },
};

async function askAppStore(address: string): Promise<UpdateInfo> {
  if (!isSafeAddress(address)) throw new TextError('updateModal.errors.unsafeAddress');
  // The time makes each address different, so that no cache on the way answers with an old
  // manifest.
  const url = `${address.replace(/\/$/, '')}/api/v2/apps/quillora/latest?channel=stable&t=${Date.now()}`;
  const answer = await fetchWithTimeout(url, { headers: NO_CACHE }, LONGEST_CHECK_MS);
  if (!answer.ok) throw new Error(`Erreur HTTP: ${answer.status}`);
  const manifest = answer.json<Readonly<Record<string, unknown>>>();
  // The question mark covers an answer that is JSON null; the following line then throws, so the
  // fields below can be read without it.
  const version = filledText(manifest?.version);
  if (!version) throw new Error('The manifest names no version');
  if (manifest.nextManifest) console.warn('nextManifest:', manifest.nextManifest);
  const { compareVersions } = UpdateService;
  if (compareVersions(currentVersion, version) !== -1) return { available: false };
  const minVersion = filledText(manifest.minVersion);
  // Only the boolean counts; the text 'true' doesn't make an update mandatory.
  const mandatory = manifest.mandatory === true;
  // With 1.7.5 installed, a minimum of 1.7.0 brings no notice unasked, but 1.8 does, and so does a
  // manifest without a minimum.
  return {
    available: true,
    version,
    minVersion,
    mandatory,
    shouldAutoNotify: mandatory || !minVersion || compareVersions(currentVersion, minVersion) === -1,
    downloadUrl: filledText(manifest.downloadUrl) ?? '',
    description: filledText(manifest.releaseNotes),
    sha256: filledText(manifest.sha256),
  };
}
