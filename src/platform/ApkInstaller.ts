/** Hands new versions of the register to what installs them on this machine. */
export interface ApkInstaller {
  /** Of what is installed now; the page may still be an older one. */
  getAppVersion(): Promise<string>;
  /** Takes files in the caches folder only. */
  installApk(path: string): Promise<void>;
}
