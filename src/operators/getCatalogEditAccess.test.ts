/*
 * Checks getCatalogEditAccess against a table of tier, lock and held permissions, comparing the
 * whole answer.
 */
import { expect, test } from 'vitest';
import { getCatalogEditAccess } from './getCatalogEditAccess';

const REFUSED = { canEnter: false, canCreate: false, voie: null };

// The third row may create but lacks ARTICLES_MODIFIER, so it is refused. The last two rows both
// go by the cloud, one because of its tier, the other because of the lock.
test.each([
  [
    'none',
    false,
    ['ARTICLES_MODIFIER', 'ARTICLES_CREER'],
    { canEnter: true, canCreate: true, voie: 'local' },
  ],
  ['reporting', false, ['ARTICLES_MODIFIER'], { canEnter: true, canCreate: false, voie: 'local' }],
  ['none', false, ['ARTICLES_CREER', 'PROGRAMMATION_CAISSE_EDITER'], REFUSED],
  ['full', false, ['ARTICLES_MODIFIER', 'ARTICLES_CREER'], REFUSED],
  ['full', false, ['PROGRAMMATION_CAISSE_EDITER'], { canEnter: true, canCreate: true, voie: 'cloud' }],
  ['none', true, ['PROGRAMMATION_CAISSE_EDITER'], { canEnter: true, canCreate: true, voie: 'cloud' }],
] as const)('tier %s, locked %s, with %j', (tier, catalogLocked, held, expected) => {
  const hasPermission = (code: string) => (held as readonly string[]).includes(code);
  expect(getCatalogEditAccess({ tier, catalogLocked, hasPermission })).toEqual(expected);
});
