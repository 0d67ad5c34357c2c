import { TYPES } from './createDefaultModePaiement';

/** Whether a payment in this mode is cash; modes of older registers only say so in their name. */
export function estEspeces(
  mode: { readonly type?: string | undefined; readonly libelle?: string | undefined } | null | undefined,
): boolean {
  return mode?.type === TYPES.ESPECES || /espèces|especes|cash/.test(mode?.libelle?.toLowerCase() ?? '');
}
