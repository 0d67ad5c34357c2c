import type { Ref } from 'react';
import { Text as PlatformText, StyleSheet, type TextProps, type TextStyle } from 'react-native';
import { fonts } from './theme/fonts';
import { resolveKanitTextStyle } from './theme/resolveKanitTextStyle';
import { type TextVariant, typography } from './theme/typography';
import { useTheme } from './theme/useTheme';

type Props = TextProps & { variant?: TextVariant; color?: string; ref?: Ref<PlatformText> };

/** Every text on the screen, in the register's font and the palette's colour. */
export function Text({ variant = 'body', color, style, ...others }: Props) {
  const { colors } = useTheme();
  const own = StyleSheet.flatten(style) ?? {};
  const base: TextStyle = { color: color ?? colors.text, fontFamily: fonts.kanit.regular };
  const merged = { ...base, ...typography[variant], ...own };
  return <PlatformText {...others} style={resolveKanitTextStyle(withFittingLineHeight(merged, own))} />;
}

/** A style that only changes the size would else keep the variant's line height: too tight or too loose. */
function withFittingLineHeight(style: TextStyle, own: TextStyle): TextStyle {
  const { fontSize, lineHeight } = style;
  if (typeof fontSize !== 'number' || typeof lineHeight !== 'number') return style;
  const onlySizeGiven = own.fontSize !== undefined && own.lineHeight === undefined;
  const fits = lineHeight >= fontSize && !(onlySizeGiven && lineHeight > 1.6 * fontSize);
  return fits ? style : { ...style, lineHeight: Math.ceil(fontSize * 1.35) };
}
