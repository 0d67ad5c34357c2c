import { remembered } from '../../../data/remembered';
import { isOn } from '../../../data/settings/isOn';
import { readSetting } from '../../../data/settings/readSetting';
import { useRemembered } from '../../../data/useRemembered';

const HEIGHTS: Readonly<Record<string, number>> = { x2: 1.75, x3: 2.6 };
const FONT_SIZES: Readonly<Record<string, number>> = { small: 10, large: 14, xlarge: 16 };

const settings = remembered(['Configuration'], () => ({
  heightFactor: HEIGHTS[readSetting('article_button_height')] ?? 1,
  fontSize: FONT_SIZES[readSetting('button_font_size')] ?? 12,
  showPrice: isOn('show_price_on_article_buttons'),
}));

/** How high tiles are, how large their names and in how many lines, and whether they say their price. */
export function useTileLook(compact: boolean) {
  const look = useRemembered(settings);
  if (compact) return { heightFactor: 1, fontSize: 10, nameLines: 3, showPrice: false };
  // Cut short, dishes that begin alike can't be told apart; a high tile has room for the whole name.
  return { ...look, nameLines: look.heightFactor > 1 ? 4 : 2 };
}
