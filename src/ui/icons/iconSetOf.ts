/*
 * Registers four icon fonts when the module is loaded and keeps each with its glyph codes.
 * `iconSetOf` then only picks one of these ready sets, so a lookup loads nothing and returns the
 * same object for the same set.
 */
import { addFontFace } from '../fonts/addFontFace';
import fontAwesomeNames from './FontAwesome.json';
import fontAwesomeFile from './FontAwesome.woff2';
import ioniconsNames from './Ionicons.json';
import ioniconsFile from './Ionicons.woff2';
import materialDesignNames from './MaterialDesignIcons.json';
import materialDesignFile from './MaterialDesignIcons.woff2';
import materialNames from './MaterialIcons.json';
import materialFile from './MaterialIcons.woff2';

export type IconSet = { readonly fontFamily: string; readonly glyphs: Readonly<Record<string, number>> };

/**
 * The family name given to the font face and the one returned must be equal, or text drawn with it
 * would miss the font.
 */
function iconSet(fontFamily: string, glyphs: IconSet['glyphs'], file: string): IconSet {
  addFontFace(fontFamily, file);
  return { fontFamily, glyphs };
}

const ionicons = iconSet('Ionicons', ioniconsNames, ioniconsFile);
const material = iconSet('Material Icons', materialNames, materialFile);
const fontAwesome = iconSet('FontAwesome', fontAwesomeNames, fontAwesomeFile);
const materialDesign = iconSet('Material Design Icons', materialDesignNames, materialDesignFile);

/** Stored records name their set in any of these ways. */
const SETS = new Map([
  ['material', material],
  ['materialicons', material],
  ['fontawesome', fontAwesome],
  ['fa', fontAwesome],
  ['materialcommunity', materialDesign],
  ['materialcommunityicons', materialDesign],
  ['materialdesign', materialDesign],
  ['materialdesignicons', materialDesign],
]);

/**
 * Lower-cases the name first, so keys in `SETS` must be lower case: 'FA' finds 'fa'.
 */
export function iconSetOf(library: string | null | undefined): IconSet {
  return SETS.get(library?.toLowerCase() ?? '') ?? ionicons;
}
