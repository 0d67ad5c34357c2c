/*
 * Checks which address `lanAddress` offers to other machines, and which callers `cameOver` accepts
 * for a chosen adapter. The interfaces are made up, so the result doesn't depend on the machine.
 */
import { expect, test } from 'vitest';
import { cameOver, lanAddress } from './lanAddress';

const at = (address: string, internal = false) => [{ address, internal, family: 'IPv4' as const }];

test('of a cable to a printer and a wireless network the others hear the one that was chosen', () => {
  const interfaces = { eth0: at('192.168.192.1'), wlan0: at('10.0.0.7') };
  expect(lanAddress(interfaces, 'wlan0')).toBe('10.0.0.7');
  // Another network isn't theirs to see.
  expect(lanAddress({ eth0: at('192.168.192.1') }, 'wlan0')).toBeUndefined();
});

// Without a chosen adapter, the first IPv4 address wins that is neither internal, nor on an
// adapter with a virtual name, nor in 169.254. If none is left, as with loopback and a tunnel
// alone, the answer is undefined.
test.each([
  [{ lo: at('127.0.0.1', true), docker0: at('172.17.0.1'), enp3s0: at('192.168.1.20') }, '192.168.1.20'],
  [
    {
      wg0: at('10.8.0.2'),
      wlan0: [{ address: 'fe80::1', internal: false, family: 'IPv6' as const }, ...at('10.0.0.7')],
    },
    '10.0.0.7',
  ],
  [
    { eth0: at('169.254.3.4'), 'vEthernet (WSL)': at('172.20.0.1'), 'Ethernet 2': at('192.168.0.9') },
    '192.168.0.9',
  ],
  [{ lo: at('127.0.0.1', true), tailscale0: at('100.64.0.3') }, undefined],
])('of %o the others hear %s', (interfaces, address) => {
  expect(lanAddress(interfaces)).toBe(address);
});

test.each([
  ['10.0.0.7', '10.0.0.9', true],
  ['::ffff:10.0.0.7', '::ffff:10.0.0.9', true],
  ['10.0.0.7', '172.16.4.1', true],
  ['192.168.192.1', '192.168.192.5', false],
  // Whoever knows the way may call it from the other network.
  ['10.0.0.7', '192.168.192.5', false],
  ['127.0.0.1', '127.0.0.1', true],
  [undefined, undefined, false],
])('of the callers of all networks, one who called %s from %s is heard: %s', (called, caller, isHeard) => {
  const interfaces = {
    lo: at('127.0.0.1', true),
    eth0: [{ ...at('192.168.192.1')[0]!, cidr: '192.168.192.1/24' }],
    wlan0: [{ ...at('10.0.0.7')[0]!, cidr: '10.0.0.7/24' }],
  };
  expect(cameOver('wlan0', { localAddress: called, remoteAddress: caller }, interfaces)).toBe(isHeard);
});
