/*
 * Turns a printer's row into a plain object, with missing values filled in and dates copied, so
 * that lists and events don't depend on the live record.
 */
import type { Imprimante } from '../../data/records';

/**
 * Follows from what the function returns, so a field added there appears here too.
 */
export type ListedImprimante = NonNullable<ReturnType<typeof serializeRealmImprimante>>;

/** A copy that stays valid when the record changes or goes. */
export function serializeRealmImprimante(row: Imprimante | null | undefined) {
  // Lets callers pass on a lookup that found nothing.
  if (!row) return null;
  return {
    id: row.id,
    libelle: row.libelle,
    modele: row.modele,
    largeurCaracteres: row.largeurCaracteres,
    typeConnexion: row.typeConnexion,
    adresse: row.adresse ?? '',
    port: row.port ?? null,
    statutConnexion: row.statutConnexion ?? null,
    dateTestConnexion: row.dateTestConnexion && new Date(row.dateTestConnexion),
    isImprimanteCaisse: row.isImprimanteCaisse ?? false,
    ownerDeviceId: row.ownerDeviceId ?? null,
    actif: row.actif,
    dateCreation: row.dateCreation && new Date(row.dateCreation),
    dateModification: row.dateModification && new Date(row.dateModification),
  };
}
