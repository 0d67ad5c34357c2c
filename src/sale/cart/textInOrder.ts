/** The records in the language's order of the text that each of them gives. */
export function textInOrder<R>(records: readonly R[], textOf: (record: R) => string): R[] {
  return records
    .map((record) => ({ record, text: textOf(record) }))
    .sort((a, b) => a.text.localeCompare(b.text))
    .map(({ record }) => record);
}
