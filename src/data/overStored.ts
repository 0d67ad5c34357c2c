import { changedFields } from './changedFields';

/**
 * A record's form as it is to be stored: what somebody has changed since it was opened, over the record as it is by now.
 * A sync or another register may have changed the rest. Of a list only the entries count that were added or taken out,
 * and of fields that make no sense without each other all are taken when one was changed.
 */
export function overStored<F extends object>(
  form: F,
  opened: NoInfer<F>,
  /** None when it is gone: whoever stores the form says so. */
  stored: NoInfer<F> | undefined,
  ...together: readonly (readonly (keyof F)[])[]
): F {
  if (!stored) return form;
  const isChanged = (name: keyof F) => name in changes;
  const changes = changedFields(form, opened);
  const isTaken = (name: keyof F) =>
    isChanged(name) || together.some((fields) => fields.includes(name) && fields.some(isChanged));
  const names = Object.keys(form) as (keyof F)[];
  const fields = names.map((name) => {
    if (!isTaken(name)) return [name, stored[name]];
    const [typed, before, now] = [form[name], opened[name], stored[name]];
    const areLists = Array.isArray(typed) && Array.isArray(before) && Array.isArray(now);
    return [name, areLists ? listOver(typed, before, now) : typed];
  });
  return Object.fromEntries(fields) as F;
}

function listOver(typed: readonly unknown[], opened: readonly unknown[], stored: readonly unknown[]) {
  const left = stored.filter((entry) => typed.includes(entry) || !opened.includes(entry));
  const added = typed.filter((entry) => !opened.includes(entry) && !stored.includes(entry));
  return [...left, ...added];
}
