const UNITS = [
  { unit: 's', length: 1000 },
  { unit: 'min', length: 60_000 },
  { unit: 'h', length: 3_600_000 },
  { unit: 'd', length: 86_400_000 },
] as const;

/** A time in the largest unit that has passed. */
export function getElapsedParts(milliseconds: number) {
  const { unit, length } = UNITS.findLast((candidate) => milliseconds >= candidate.length) ?? UNITS[0];
  return { value: Math.max(0, Math.floor(milliseconds / length)), unit };
}
