/** Takes as long for a wrong secret as for the right one. Without a secret of its own a register knows nobody. */
export function isSameSecret(own: string | null | undefined, theirs: unknown): boolean {
  if (!own || typeof theirs !== 'string' || theirs.length !== own.length) return false;
  let difference = 0;
  for (let at = 0; at < own.length; at++) difference |= own.charCodeAt(at) ^ theirs.charCodeAt(at);
  return difference === 0;
}
