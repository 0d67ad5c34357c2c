import type { Imprimante } from '../data/records';

/** A printer for 32 columns that hangs on this connection; it isn't stored. */
export function printerAt(typeConnexion: string, adresse: string, port: number | null = null): Imprimante {
  return {
    libelle: 'Bar',
    modele: 'EPSON',
    largeurCaracteres: 32,
    typeConnexion,
    adresse,
    port,
  } as Imprimante;
}
