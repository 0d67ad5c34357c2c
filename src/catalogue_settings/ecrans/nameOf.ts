import type { i18n } from '../../i18n/i18n';
import type { LevelTile } from './layoutReads';

/** What a button is called; also one whose name is missing. */
export const nameOf = ({ libelle, type }: LevelTile, t: typeof i18n.t) =>
  libelle ||
  t(type === 'sub-ecran' ? 'settings.ecrans.grid.subScreenFallback' : 'settings.ecrans.grid.noName');
