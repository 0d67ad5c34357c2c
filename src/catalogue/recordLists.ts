type Record = { readonly id: string };

/** The list with the record in it once: where it stands already, else at the end. */
export function withOnce<R extends Record>(list: readonly R[], record: R): readonly R[] {
  return list.some(({ id }) => id === record.id) ? list : [...list, record];
}

export function without<R extends Record>(list: readonly R[], record: R): readonly R[] {
  return list.filter(({ id }) => id !== record.id);
}
