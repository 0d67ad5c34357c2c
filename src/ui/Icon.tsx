/*
 * Turns an icon's name into a character of its set's font and draws it as text in a square of the
 * given size. It is hidden from screen readers, so whoever uses it must put the meaning into
 * words.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { iconSetOf } from './icons/iconSetOf';

type Props = {
  name: string;
  /** Ionicons unless a known set is named; stored records may name any. */
  library?: string | null;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
};

export function Icon({ name, library, size = 24, color = '#000', style }: Props) {
  const { fontFamily, glyphs } = iconSetOf(library);
  // Asking for own keys only keeps a name such as "constructor" from finding something inherited.
  // An unknown name draws nothing, but its square stays.
  const glyph = Object.hasOwn(glyphs, name) ? String.fromCodePoint(glyphs[name]!) : '';
  return (
    <Text
      aria-hidden
      style={[
        styles.glyph,
        { fontFamily, fontSize: size, lineHeight: size, width: size, height: size, color },
        style,
      ]}
    >
      {glyph}
    </Text>
  );
}

const styles = StyleSheet.create({
  glyph: { flexShrink: 0, textAlign: 'center', userSelect: 'none' },
});
