/*
 * Joins the stored settings of the sale screen with the functions that change them. No copy is
 * kept here: a choice goes to the store through save and comes back through useSetting or useIsOn,
 * so the screen shows what is really stored.
 */
import { useIsOn } from '../data/settings/useIsOn';
import { useSetting } from '../data/settings/useSetting';
import { useSaveSetting } from './useSaveSetting';

/** How the sale screen looks, as stored now, and the ways to change it. */
export function useDisplaySettings() {
  const save = useSaveSetting();
  return {
    ticketPosition: useSetting('ticket_position'),
    gridColumns: Number.parseInt(useSetting('grid_columns'), 10),
    gridRows: Number.parseInt(useSetting('grid_rows'), 10),
    articleButtonHeight: useSetting('article_button_height'),
    buttonFontSize: useSetting('button_font_size'),
    showPriceOnArticleButtons: useIsOn('show_price_on_article_buttons'),

    saveTicketPosition: (position: 'left' | 'right') => save('ticket_position', position),
    // The number is stored as text and parsed again above: 7 becomes '7' and then 7.
    saveGridColumns: (columns: number) => save('grid_columns', columns),
    saveGridRows: (rows: number) => save('grid_rows', rows),
    saveArticleButtonHeight: (height: 'normal' | 'x2' | 'x3') => save('article_button_height', height),
    saveButtonFontSize: (size: 'small' | 'normal' | 'large' | 'xlarge') => save('button_font_size', size),
    saveShowPriceOnArticleButtons: (show: boolean) => save('show_price_on_article_buttons', show),
  };
}
