/*
 * Reads NFC tags through the device, either continuously for a listener or one at a time under a
 * prompt. Both ways open a source of tags, pull from it with `next`, and let go of it when done.
 */
import type { NfcReader, NfcTag } from '../NfcReader';
import { untilAborted } from '../time/untilAborted';
import type { DeviceApi, DeviceTags } from './DeviceApi';

export function nfcOver(device: () => DeviceApi): NfcReader {
  return {
    isPresent: async () => (await device().nfc.state()) !== 'absent',
    isSwitchedOn: async () => (await device().nfc.state()) === 'on',
    async listen(onTag) {
      const tags = await device().nfc.open(null);
      const listening = { on: true };
      void hear(tags, (tag) => {
        // A tag may already be on its way when the listening is stopped; it is dropped.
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
      try {
        const tag = await untilAborted(signal, tags.next());
        // No tag means that the source has ended, which `hear` takes as the end of its loop.
        if (!tag) throw new Error('The card reader is gone');
        return tag;
      } finally {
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
