/*
 * Computes fingerprints for imitated systems, each with its own machine number and network cards,
 * and compares them. The same machine and folder must give the same result, a change to one of the
 * ingredients another, and a machine that lacks one none at all.
 */
import { mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { readFingerprint } from './readFingerprint';
import { temporaryFolder } from './testing/temporaryFolder';

const MACHINE = '0123456789abcdef0123456789abcdef';

/** A system with these network cards: address by name, "usb…" for those that hang on a cable. */
function system(machine: string, cards: Record<string, string>): string {
  const root = temporaryFolder();
  mkdirSync(join(root, 'etc'));
  writeFileSync(join(root, 'etc/machine-id'), `${machine}\n`);
  for (const [name, address] of Object.entries(cards)) {
    const card = join(root, 'sys/class/net', name);
    // A card is taken to hang on USB when the resolved path of its device contains "/usb", so the
    // folder decides here and not the card's name.
    const device = join(root, name.startsWith('usb') ? 'devices/usb1' : 'devices/pci', name);
    for (const folder of [card, device]) mkdirSync(folder, { recursive: true });
    symlinkSync(device, join(card, 'device'));
    // Zero marks an address that the card was made with; other cards are passed over.
    writeFileSync(join(card, 'addr_assign_type'), '0\n');
    writeFileSync(join(card, 'address'), `${address}\n`);
  }
  return root;
}

test('a register is known again by its machine and its folder, and never taken for another', () => {
  const [folder, second] = [temporaryFolder(), temporaryFolder()];
  const eth = { eth0: '02:00:00:00:00:01' };
  const own = readFingerprint(folder, system(MACHINE, eth));
  expect(own).toMatch(/^[0-9a-f]{64}$/);
  // The address of the added card sorts before that of eth0, so it would be chosen if USB cards
  // weren't left out.
  expect(readFingerprint(folder, system(MACHINE, { ...eth, usb0: '01:00:00:00:00:00' }))).toBe(own);
  // Each of these changes one ingredient: the folder, the card's address or the machine number.
  // The changed number still has 32 hexadecimal digits, so it is accepted.
  const others = [
    readFingerprint(second, system(MACHINE, eth)),
    readFingerprint(folder, system(MACHINE, { eth0: '02:00:00:00:00:02' })),
    readFingerprint(folder, system(MACHINE.replace('0', '1'), eth)),
  ];
  // Four different values mean that the three differ from each other too, not just from the first.
  expect(new Set([own, ...others]).size).toBe(4);
});

test.each([
  ['no number of the system', '', { eth0: '02:00:00:00:00:01' }],
  ['no card of its own', MACHINE, { usb0: '02:00:00:00:00:01' }],
  ['a card without an address', MACHINE, { eth0: '00:00:00:00:00:00' }],
])('a machine with %s has none', (_, machine, cards) => {
  // Null, not an error or a weaker fingerprint, is the answer when an ingredient is missing.
  expect(readFingerprint(temporaryFolder(), system(machine, cards as Record<string, string>))).toBeNull();
});
