import { fr } from './fr';
import type { Language } from './Language';
import type { TextArguments, TextKey, TextValue } from './TextKey';

type Table = Readonly<Record<string, string>>;

const FALLBACK = 'fr';
/** A register speaks one language at a time: the others are fetched when they are chosen. */
const OTHERS: Record<Exclude<Language, typeof FALLBACK>, () => Promise<Table>> = {
  en: async () => (await import('./en')).en,
  de: async () => (await import('./de')).de,
  it: async () => (await import('./it')).it,
};
const tables = new Map<Language, ReadonlyMap<string, string>>([[FALLBACK, tableOf(fr)]]);
const PLURALS: Record<Language, Intl.PluralRules> = {
  fr: new Intl.PluralRules('fr'),
  en: new Intl.PluralRules('en'),
  de: new Intl.PluralRules('de'),
  it: new Intl.PluralRules('it'),
};

/** Values of a lookup whose key is only known at run time; `defaultValue` stands in for a missing text. */
export type RuntimeValues = {
  readonly defaultValue: string;
  readonly [placeholder: string]: TextValue;
};

/** A map, because a key formed at run time may be called "constructor". */
function tableOf(texts: Table): ReadonlyMap<string, string> {
  return new Map(Object.entries(texts));
}

/** The one source of every text that the register shows or prints. */
class I18n {
  #current: Language = FALLBACK;
  /** The one asked for last: its texts may still be on the way. */
  #wanted: Language = FALLBACK;
  readonly #listeners = new Set<() => void>();

  get language(): Language {
    return this.#current;
  }

  t = this.#lookUp.bind(this) as {
    <K extends TextKey>(key: K, ...values: TextArguments<K>): string;
    (key: string, values: RuntimeValues | string): string;
  };

  /** Languages that are at hand already are never fetched. */
  learn(texts: Readonly<Record<Exclude<Language, typeof FALLBACK>, Table>>): void {
    for (const code of ['en', 'de', 'it'] as const) tables.set(code, tableOf(texts[code]));
  }

  async changeLanguage(code: Language): Promise<void> {
    this.#wanted = code;
    if (code !== FALLBACK && !tables.has(code)) tables.set(code, tableOf(await OTHERS[code]()));
    if (code !== this.#wanted || code === this.#current) return;
    this.#current = code;
    for (const listener of [...this.#listeners]) listener();
  }

  /** Hears of each change of the language; returns the function that ends it. */
  subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  #lookUp(key: string, given?: Readonly<Record<string, TextValue>> | string): string {
    const values = typeof given === 'string' ? { defaultValue: given } : (given ?? {});
    const count = typeof values.count === 'number' ? values.count : undefined;
    const text = find(this.#current, key, count) ?? find(FALLBACK, key, count) ?? values.defaultValue ?? key;
    return String(text).replace(/\{\{(\w+)\}\}/g, (_, name: string) =>
      Object.hasOwn(values, name) ? String(values[name] ?? '') : '',
    );
  }
}

function find(language: Language, key: string, count: number | undefined): string | undefined {
  const table = tables.get(language);
  if (!table) return undefined;
  if (count === undefined) return table.get(key);
  return (
    (count === 0 ? table.get(`${key}_zero`) : undefined) ??
    table.get(`${key}_${PLURALS[language].select(count)}`) ??
    table.get(key) ??
    table.get(`${key}_other`)
  );
}

export const i18n = new I18n();
