/*
 * Pins one row's fingerprint to a written-out value.
 */
import { expect, test } from 'vitest';
import { catalogPayloadFingerprint, stableStringify } from './catalogPayloadFingerprint';

test('a row has the same fingerprint in whatever order its members come', () => {
  const row = {
    ...{ taux: 8.1, id: 't2', libelle: 'Taux réduit', actif: true },
    ...{ code: 'TAUX_REDUIT', dateModification: null, regles: [] },
  };
  const turned = Object.fromEntries(Object.entries(row).reverse());
  // Fixed here because fingerprints are kept between syncs: if the text form or the hash changed,
  // unchanged rows would look changed and be sent again.
  const fingerprint = '806cf455178584d6db0c1b63d948460fb51f2ccaf1a214fa4a6e621852a26e86';
  expect([row, turned].map(catalogPayloadFingerprint)).toEqual([fingerprint, fingerprint]);
  expect(stableStringify({ b: 1, a: [true, undefined], c: undefined })).toBe(
    '{"a":[true,null],"b":1,"c":null}',
  );
});
