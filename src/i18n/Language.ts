/**
 * Holds the language codes in one list and derives both the compile-time type and the runtime
 * check from it, so the two cannot drift apart.
 */
export const LANGUAGES = ['fr', 'en', 'de', 'it'] as const;

/**
 * Depends on the as const above: without it the list would be string[] and this type would widen
 * to string. Adding a fifth code to the list widens the union with it.
 */
export type Language = (typeof LANGUAGES)[number];

/**
 * Narrows a value of unknown origin to Language by looking it up in LANGUAGES. The match is exact
 * and case-sensitive: 'de' passes, while 'DE', 'de-CH', null and undefined give false.
 */
export function isLanguage(code: unknown): code is Language {
  // The cast only satisfies the parameter type of includes, which accepts nothing but the four
  // literals; at run time any value is simply compared with the list, so a number or an object
  // yields false and does not throw.
  return LANGUAGES.includes(code as Language);
}
