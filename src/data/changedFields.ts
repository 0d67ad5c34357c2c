/** What somebody has changed in a form since it was opened: all else may be older than what is stored. */
export function changedFields<F extends object>(form: F, opened: F): Partial<F> {
  const names = Object.keys(form) as (keyof F)[];
  const changed = names.filter((name) => JSON.stringify(form[name]) !== JSON.stringify(opened[name]));
  return Object.fromEntries(changed.map((name) => [name, form[name]])) as Partial<F>;
}
