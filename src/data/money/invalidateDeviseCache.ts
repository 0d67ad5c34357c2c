import { readDeviseActive } from './readDeviseActive';

/** Forgets the active currency; it is read again when next asked for. */
export function invalidateDeviseCache(): void {
  readDeviseActive.forget();
}
