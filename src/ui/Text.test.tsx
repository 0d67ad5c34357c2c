// @vitest-environment jsdom
import { render } from '@testing-library/react';
import type { TextStyle } from 'react-native';
import { expect, test } from 'vitest';
import { Text } from './Text';
import { colors } from './theme/colors';
import { type Theme, ThemeContext } from './theme/ThemeContext';
import type { TextVariant } from './theme/typography';

// Each row is a variant, a style of its own, and the face and line height to expect. At size 12
// the variant's 24 is more than 1.6 × 12 = 19.2, so 12 × 1.35 = 16.2 is rounded up to 17. At 18
// the limit is 28.8 and 24 stays.
test.each<[TextVariant, TextStyle, string, string]>([
  ['body', {}, 'Kanit-Regular', '24px'],
  // A size alone takes a fitting line height when the variant's is too loose or too tight.
  ['body', { fontSize: 12 }, 'Kanit-Regular', '17px'],
  ['body', { fontSize: 18 }, 'Kanit-Regular', '24px'],
  ['body', { fontSize: 40 }, 'Kanit-Regular', '54px'],
  ['body', { fontSize: 20, lineHeight: 18 }, 'Kanit-Regular', '27px'],
  ['body', { fontSize: 14, lineHeight: 30 }, 'Kanit-Regular', '30px'],
  // A weight is a face; the face of a heading stays.
  ['body', { fontWeight: 'bold' }, 'Kanit-SemiBold', '24px'],
  ['body', { fontWeight: 500 }, 'Kanit-Regular', '24px'],
  ['body', { fontWeight: '600' }, 'Kanit-Medium', '24px'],
  ['body', { fontWeight: '900' }, 'Kanit-Black', '24px'],
  ['h1', { fontWeight: '300' }, 'Kanit-Bold', '40px'],
  ['body', { fontFamily: 'Courier', fontWeight: '300' }, 'Kanit-Light', '24px'],
  ['body', { fontFamily: 'Courier' }, 'Courier', '24px'],
])('%s with %j is drawn in %s, %s high', (variant, style, face, height) => {
  // The cast lets a theme with nothing but colours stand in for a whole one; a Text that reads
  // more of it needs more here.
  const theme = { colors: colors.dark } as Theme;
  const { container } = render(
    <ThemeContext value={theme}>
      <Text variant={variant} style={style}>
        Café
      </Text>
    </ThemeContext>,
  );
  // The weight must come out empty: left beside the face, it could make the browser thicken
  // letters that are bold already.
  const drawn = (container.firstElementChild as HTMLElement).style;
  expect([drawn.fontFamily, drawn.lineHeight, drawn.fontWeight]).toEqual([face, height, '']);
});
