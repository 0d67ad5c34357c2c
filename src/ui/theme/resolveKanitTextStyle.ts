import type { TextStyle } from 'react-native';
import { fonts } from './fonts';
import { kanitFamilyForNumericWeight } from './kanitFamilyForNumericWeight';

/** Turns a font weight into a face of its own, so that the browser never fakes a bolder one. */
export function resolveKanitTextStyle(style: TextStyle): TextStyle {
  const { fontWeight, ...resolved } = style;
  if (fontWeight === undefined || fontWeight === null) return resolved;
  const chosenFace = resolved.fontFamily?.startsWith('Kanit-') && resolved.fontFamily !== fonts.kanit.regular;
  return chosenFace ? resolved : { ...resolved, fontFamily: kanitFamilyForNumericWeight(fontWeight) };
}
