import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';

const FORMER = '@quillora_former_device_codes';

/** Unpairing takes the register's device code away. Its printers, and the catalogue elsewhere, still name it. */
export const formerDeviceCodes = {
  async all(): Promise<string[]> {
    return (await storedJson<unknown[]>(FORMER, [])).map(String);
  },

  async noteCurrent(): Promise<void> {
    const code = await platform.keyValue.get('@quillora_device_code');
    if (code) await formerDeviceCodes.note(code);
  },

  /** Also that of a lost register whose place this one takes. */
  async note(code: string): Promise<void> {
    const known = await formerDeviceCodes.all().catch(() => []);
    await platform.keyValue.set(FORMER, JSON.stringify([...new Set([...known, code])]));
  },
};
