import type { ObjectStore } from '../store/ObjectStore';

/** Whether a payment was cash stays as it was, whatever its mode has become since. */
export const typeModeDe = (
  realm: ObjectStore,
  {
    typeMode,
    modePaiementId,
  }: { readonly typeMode?: string | null; readonly modePaiementId?: string | null },
): string | undefined => typeMode ?? realm.find('ModePaiement', modePaiementId ?? '')?.type;
