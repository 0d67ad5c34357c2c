/*
 * Holds the tables of all four languages against the French one: same keys, same placeholders, and
 * a real text everywhere. Keys that a language may lack are listed by name, so any other gap
 * fails.
 */
import { describe, expect, it } from 'vitest';
import { de } from './de';
import { en } from './en';
import { fr } from './fr';
import { it as italian } from './it';

const french = new Map<string, string>(Object.entries(fr));

/** The screen that needs this text shows it in French. */
const LACKING_IN_ITALIAN = ['auth.noUsers'];

/**
 * Order and repetition don't matter, since a translation may place a value elsewhere or name it
 * twice.
 */
const placeholders = (text = '') => [...new Set(text.match(/\{\{.*?\}\}/g))].sort();

describe.each<[name: string, table: Record<string, string>, lacking: string[]]>([
  ['French', fr, []],
  ['English', en, []],
  ['German', de, []],
  ['Italian', italian, LACKING_IN_ITALIAN],
])('the %s table', (_, table, lacking) => {
  const texts = Object.entries(table);

  it('holds the same keys as the French one', () => {
    const expected = [...french.keys()].filter((key) => !lacking.includes(key));
    expect(Object.keys(table).sort()).toEqual(expected.sort());
  });

  it('has the same placeholders in every text', () => {
    const wrong = texts.filter(
      ([key, text]) => `${placeholders(text)}` !== `${placeholders(french.get(key))}`,
    );
    expect(wrong).toEqual([]);
  });

  it('has a real text for every key', () => {
    // A text that equals a French key is a key left standing where its text belongs.
    expect(texts.filter(([, text]) => text.trim() === '' || french.has(text))).toEqual([]);
  });
});

it('spells German the Swiss way', () => {
  expect(Object.entries(de).filter(([, text]) => text.includes('ß'))).toEqual([]);
});
