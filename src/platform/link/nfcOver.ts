import type { NfcReader, NfcTag } from '../NfcReader';
import type { DeviceApi, DeviceTags } from './DeviceApi';

export function nfcOver(device: () => DeviceApi): NfcReader {
  return {
    isPresent: async () => (await device().nfc.state()) !== 'absent',
    isSwitchedOn: async () => (await device().nfc.state()) === 'on',
    async listen(onTag) {
      const tags = await device().nfc.open(null);
      const listening = { on: true };
      void hear(tags, (tag) => {
        if (listening.on) onTag(tag);
      });
      return () => {
        listening.on = false;
        tags[Symbol.dispose]();
      };
    },
    async readTag(prompt, signal) {
      signal.throwIfAborted();
      const tags = await device().nfc.open(prompt);
      let abort = () => {};
      const aborted = new Promise<never>((_, reject) => {
        abort = () => reject(signal.reason);
      });
      signal.addEventListener('abort', abort);
      if (signal.aborted) abort();
      try {
        const tag = await Promise.race([aborted, tags.next()]);
        if (!tag) throw new Error('The card reader is gone');
        return tag;
      } finally {
        signal.removeEventListener('abort', abort);
        tags[Symbol.dispose]();
      }
    },
  };
}

async function hear(tags: DeviceTags, onTag: (tag: NfcTag) => void): Promise<void> {
  try {
    for (let tag = await tags.next(); tag; tag = await tags.next()) onTag(tag);
  } catch {
    // The link to the device has ended, and with it the listening.
  }
}
