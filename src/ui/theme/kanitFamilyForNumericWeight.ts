import { fonts } from './fonts';
import { fontWeightToNumeric } from './fontWeightToNumeric';

/** Kanit is drawn one step lighter than the weight says: its strokes are strong. */
const FACES = [
  [100, fonts.kanit.thin],
  [200, fonts.kanit.extraLight],
  [300, fonts.kanit.light],
  [500, fonts.kanit.regular],
  [600, fonts.kanit.medium],
  [700, fonts.kanit.semiBold],
  [800, fonts.kanit.bold],
] as const;

export function kanitFamilyForNumericWeight(weight: unknown): string {
  const value = fontWeightToNumeric(weight);
  if (value === undefined) return fonts.kanit.regular;
  return FACES.find(([most]) => value <= most)?.[1] ?? fonts.kanit.black;
}
