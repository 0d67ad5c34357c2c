import { loadRealmConfig } from '../../../data/loadRealmConfig';
import { remembered } from '../../../data/remembered';
import { useRemembered } from '../../../data/useRemembered';
import { useWindow } from '../../../ui/useWindow';

const HEIGHTS: Readonly<Record<string, number>> = { x2: 1.75, x3: 2.6 };
const FONT_SIZES: Readonly<Record<string, number>> = { small: 10, large: 14, xlarge: 16 };

const settings = remembered(['Configuration'], () => ({
  heightFactor: HEIGHTS[loadRealmConfig('article_button_height') ?? ''] ?? 1,
  fontSize: FONT_SIZES[loadRealmConfig('button_font_size') ?? ''] ?? 12,
  showPrice: (loadRealmConfig('show_price_on_article_buttons') ?? 'true') === 'true',
}));

/** How high tiles are, how large their names, and whether they say their price. */
export function useTileLook(compact: boolean) {
  const { isWide, isSmallTablet } = useWindow();
  const { fontSize, ...look } = useRemembered(settings);
  if (compact) return { heightFactor: 1, fontSize: 10, showPrice: false };
  // A phone is held in the hand; a register stands at arm's length, and its tiles have room for larger names.
  const scale = !isWide ? 1 : isSmallTablet ? 1.2 : 1.4;
  return { ...look, fontSize: Math.round(fontSize * scale) };
}
