/*
 * Tests the protocol's functions without a socket. One greeting and its answer, built from a fixed
 * key and fixed nonces, serve the handshake tests, and the refused greetings are variations on
 * them. The last test feeds the readers and formatters with odd values.
 */
import { expect, test } from 'vitest';
import {
  buildHello,
  buildHelloOk,
  checkHello,
  checkHelloOk,
  formatMontantAfficheur,
  linkFromDisplayValues,
  reconnectDelay,
  sanitizeContent,
} from './customerDisplayProtocol';

const linkKey = 'cle-afficheur-7';
const link = { caisseDeviceId: 'dev-caisse-1', linkKey, caisseName: null };
/**
 * The display's challenge, which the register's proof covers; the nonce below is the register's
 * own, which the display's proof covers. Both are fixed so that the proofs can be written out.
 */
const challengeNonce = '00112233445566778899aabbccddeeff';
const nonce = 'ffeeddccbbaa99887766554433221100';
const hello = buildHello({ caisseDeviceId: 'dev-caisse-1', linkKey, challengeNonce, nonce, welcomeSub: ' ' });
const helloOk = buildHelloOk(linkKey, nonce);

test('both sides prove that they hold the key, which stays at home', () => {
  expect(hello).toEqual({
    type: 'HELLO',
    protocolVersion: 1,
    caisseDeviceId: 'dev-caisse-1',
    nonce,
    proof: '1335e0d66437e6fe07efdb6b8a3cf9160a59b7e58c023b8f8814a2d6d85a4275',
    welcomeMessage: null,
    welcomeSub: null,
    currencySymbol: null,
  });
  expect(helloOk.proof).toBe('41fe385029b6efc4fbf3744cc8965304fd93520a431f4ab9b54664e29ae51539');
  expect(checkHelloOk(helloOk, linkKey, nonce)).toBe(true);
  // A proof holds only for the nonce it was made with, so an answer from one connection is worth
  // nothing on another.
  expect(checkHelloOk(helloOk, linkKey, challengeNonce)).toBe(false);
  expect(checkHelloOk({ ...helloOk, type: 'HELLO' }, linkKey, nonce)).toBe(false);
});

// checkHello gives the first reason it meets, in the order type, version, link, register, proof.
// The display without a register therefore reports 'non_lie', although its proof is empty too.
test.each([
  ['accepted', hello, link, challengeNonce, undefined],
  ['nothing', null, link, challengeNonce, 'type'],
  ['another version', { ...hello, protocolVersion: '1' }, link, challengeNonce, 'version'],
  ['a display without a register', { ...hello, proof: '' }, null, challengeNonce, 'non_lie'],
  ['another register', { ...hello, caisseDeviceId: 'dev-caisse-2' }, link, challengeNonce, 'caisse'],
  ['a proof for another connection', hello, link, nonce, 'preuve'],
  [
    'another spelling of the proof',
    { ...hello, proof: hello.proof.toUpperCase() },
    link,
    challengeNonce,
    'preuve',
  ],
  ['no nonce', { ...hello, nonce: '' }, link, challengeNonce, 'preuve'],
  ['another key', hello, { ...link, linkKey: 'other' }, challengeNonce, 'preuve'],
] as const)('a greeting: %s', (_, message, own, challenge, reason) => {
  expect(checkHello(message, own, challenge)).toEqual(reason ? { ok: false, reason } : { ok: true });
});

test('what arrives is shown as far as it makes sense', () => {
  // A quantity of 0 becomes 1, but -2 stays. Infinity and 'x' become 0, and the text 'true' is not
  // true.
  const content = sanitizeContent({
    items: [{ name: 'Café', quantity: 0, total: '4.5' }, null, { libelle: ' ', quantity: -2, total: 'x' }],
    total: Number.POSITIVE_INFINITY,
    highlightAmountDue: 'true',
    welcomeMessage: '   ',
  });
  expect(content).toMatchObject({
    items: [
      { libelle: 'Café', quantity: 1, total: 4.5 },
      { libelle: '', quantity: 1, total: 0 },
      { libelle: '', quantity: -2, total: 0 },
    ],
    total: 0,
    highlightAmountDue: false,
    welcomeMessage: null,
  });
  // Cleaning what is already clean changes nothing.
  expect(sanitizeContent(content)).toEqual(content);
  expect(sanitizeContent({ items: Array(250).fill({}) }).items).toHaveLength(200);
  expect(linkFromDisplayValues({ customer_display_caisse_device_id: 'a' })).toBeNull();
  // -1 and 'x' count as no tries; from the fourth entry on the delay stays at 10 seconds.
  expect([-1, 'x', 0, 1, 2, 3, 7].map(reconnectDelay)).toEqual([
    1000, 1000, 1000, 2000, 5000, 10_000, 10_000,
  ]);
  expect([formatMontantAfficheur(3), formatMontantAfficheur(-1.5, ' € ')]).toEqual(['3.00', '-1.50 €']);
});
