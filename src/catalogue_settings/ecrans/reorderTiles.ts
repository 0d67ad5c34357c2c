import type { LevelTile } from './layoutReads';

const { compare } = new Intl.Collator();

const sortedBy = (key: 'libelle' | 'couleur') => (tiles: readonly LevelTile[]) =>
  tiles.toSorted((a, b) => compare(a[key].toLowerCase(), b[key].toLowerCase()));

export const sortByName = sortedBy('libelle');
export const sortByColor = sortedBy('couleur');

/** The tile at this place changes places with the one after it. */
export const swapWithNext = (tiles: readonly LevelTile[], place: number) =>
  tiles.with(place, tiles[place + 1]!).with(place + 1, tiles[place]!);
