/** The shorter side from which a window counts as a tablet and offers the cash-session screens. */
export const SEUIL_TABLETTE = 600;

/** The one place that says what a window's size means. */
export function windowOf(width: number, height: number) {
  return {
    width,
    height,
    /** Panes side by side: ticket beside the grid, preview beside the journal, menu beside the page. */
    isWide: width > 768,
    /** Wide, but with smaller type in the ticket panel. */
    isSmallTablet: width <= 1024,
    isTablet: Math.min(width, height) >= SEUIL_TABLETTE,
  };
}
