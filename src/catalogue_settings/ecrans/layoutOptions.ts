import type { i18n } from '../../i18n/i18n';
import { layoutWrites, type NewButtons } from './layoutWrites';

/** In what the editor of a wide window and that of a phone differ. */
export type LayoutOptions = {
  /** Tiles beside each other, unless the setting says how many. */
  readonly columns: number;
  /** How wide they are together in a window of this width, each with the gap after it. */
  readonly gridWidth: (windowWidth: number) => number;
  readonly gap: number;
  /** The tiles stand in their order; else as they were made. */
  readonly byOrdre: boolean;
  /** There buttons aren't put in order, and don't lead to their articles. */
  readonly isPhone: boolean;
  /** Says how many buttons are selected. */
  readonly countSelected: (t: typeof i18n.t, count: number) => string;
  readonly createArticleButtons: (buttons: NewButtons) => Promise<unknown>;
};

export const WIDE: LayoutOptions = {
  columns: 5,
  gridWidth: (windowWidth) => windowWidth * 0.6 - 100,
  gap: 10,
  byOrdre: true,
  isPhone: false,
  countSelected(t, count) {
    if (count === 0) return t('settings.ecrans.footer.noSelection');
    if (count === 1) return t('settings.ecrans.footer.oneSelected');
    return t('settings.ecrans.footer.manySelected', { count });
  },
  createArticleButtons: layoutWrites.createArticleButtons,
};

export const PHONE: LayoutOptions = {
  columns: 4,
  gridWidth: (windowWidth) => windowWidth - 64,
  gap: 8,
  byOrdre: false,
  isPhone: true,
  countSelected: (t, count) => t('settings.boutonsManage.selected', { count }),
  createArticleButtons: layoutWrites.createArticleButtonsAsNamed,
};
