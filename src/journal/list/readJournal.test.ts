/*
 * Checks against a fresh register how the journal reads its pages and how a sale's payments are
 * summed up. Each test gets its own register, sells what it needs and reads it back through
 * readJournal; the table at the end needs no stored sale and calls paymentSummary directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MemoryDatabase } from '../../data/store/MemoryDatabase';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellExampleDay } from '../../testing/sellExampleDay';
import { sellVente } from '../../testing/sellVente';
import { paymentSummary } from './paymentSummary';
import { readJournal } from './readJournal';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

const DAY = { startDate: new Date('2025-03-05T05:00'), endDate: new Date('2025-03-06T04:59:59.999') };
/**
 * The second default reads the journal with the first argument; when rows are passed in, nothing
 * is read and text is ignored.
 */
const numbers = (text = '', listed = readJournal({ ...DAY, text })) => listed.map(({ numero }) => numero);

test('the pages of a day hold each sale once, whatever is sold between them, and cost a handful of questions', () => {
  const noon = new Date('2025-03-05T12:00').getTime();
  // All at the same instant but the last: a page may end in the middle of them.
  for (let i = 0; i < 120; i++)
    sellVente({
      numero: `${i}`,
      dateCreation: new Date(i === 119 ? noon + 1 : noon),
      lignes: [{ quantite: 2.5 }, { quantite: 1 }],
      paiements: [{ montant: 5 }, { montant: 3 }],
    });
  // Both query methods are counted while 50 sales are read with their lines and payments. One
  // question per sale would already make 50, far over the limit of 8.
  const questions = [vi.spyOn(MemoryDatabase.prototype, 'rows'), vi.spyOn(MemoryDatabase.prototype, 'row')];
  const first = readJournal({ ...DAY, text: '' });
  expect(questions.reduce((sum, { mock }) => sum + mock.calls.length, 0)).toBeLessThan(8);
  expect(first[0]).toMatchObject({ numero: '119', nbArticles: 4, paiements: [{}, {}] });

  // This sale is newer than all those listed, so it must neither appear nor shift the pages that
  // follow: 120 sales still split into 50, 50 and 20.
  sellVente({ numero: 'later', dateCreation: new Date(noon + 2) });
  const second = readJournal({ ...DAY, text: '' }, first);
  const third = readJournal({ ...DAY, text: '' }, [...first, ...second]);
  expect([first, second, third].map(({ length }) => length)).toEqual([50, 50, 20]);
  const all = numbers('', [...first, ...second, ...third]);
  expect(new Set(all).size).toBe(120);
  expect(all).not.toContain('later');
});

test('orders that wait are no sales, cancelled sales are listed, and both ends belong to the period', () => {
  sellExampleDay();
  sellVente({ numero: 'first', dateCreation: DAY.startDate, caissier: 'Zoé 100%' });
  sellVente({ numero: 'last', dateCreation: DAY.endDate });
  const all = readJournal({ ...DAY, text: ' ' });
  // The two sales made here and four of the example day.
  expect(all).toHaveLength(6);
  expect([all[0]!.numero, all.at(-1)!.numero]).toEqual(['last', 'first']);
  expect(all.filter(({ annule }) => annule)).toHaveLength(1);
  // Blanks around the text and the case of letters don't matter, even for É, but accents do, and a
  // percent sign is looked for as itself.
  expect(numbers(' zoÉ ')).toEqual(['first']);
  expect(numbers('zoe')).toEqual([]);
  expect(numbers('%')).toEqual(['first']);
  expect(numbers('FIRS')).toEqual(['first']);
});

test.each([
  ['nothing', [], 'unknown', 'help-circle-outline'],
  ['cash and its change', ['Espèces', '-Espèces'], 'Espèces', 'cash-outline'],
  ['cash twice', ['Espèces', 'Espèces'], 'several', 'wallet-outline'],
  ['cash, its change and a card', ['Espèces', '-Espèces', 'Carte'], 'several', 'wallet-outline'],
  ['a mode that is gone', [null], 'unknown', 'card-outline'],
  ['Twint', ['Twint'], 'Twint', 'phone-portrait-outline'],
])('a sale paid with %s', (_, modes, text, icon) => {
  // A leading minus stands for change: '-Espèces' becomes a retour whose label is 'Espèces'. The
  // empty icone makes paymentSummary choose the icon by the label.
  const paiements = modes.map((mode) => ({
    typePaiement: mode?.startsWith('-') ? 'retour' : 'normal',
    modePaiement: mode ? { id: '', libelle: mode.replace('-', ''), icone: '', library: '' } : null,
  }));
  const summary = paymentSummary(paiements, { unknown: 'unknown', several: 'several' });
  expect(summary).toMatchObject({ text, icon });
});
