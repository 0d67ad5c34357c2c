/** What the printer of a Sunmi terminal says of itself. */
export const PrinterStatus = {
  SDK_OK: 0,
  NORMAL: 1,
  PREPARING: 2,
  ABNORMAL_COMMUNICATION: 3,
  OUT_OF_PAPER: 4,
  OVERHEATED: 5,
  COVER_OPEN: 6,
  CUTTER_ERROR: 7,
  CUTTER_RECOVERED: 8,
  NO_BLACK_MARK: 9,
  FIRMWARE_UPGRADING: 10,
  NOT_FOUND: 505,
};

/**
 * Keyed by the numbers in `PrinterStatus`: a code added there needs its text here, too, or
 * `printerStatusText` treats it as unknown.
 */
const TEXTS: Record<number, string> = {
  0: 'Success',
  1: 'Imprimante normale',
  2: 'Imprimante en préparation',
  3: 'Erreur de communication',
  4: 'Plus de papier',
  5: 'Surchauffe',
  6: 'Capot ouvert',
  7: 'Erreur de coupe',
  8: 'Coupe rétablie',
  9: 'Pas de repère noir',
  10: 'Mise à jour firmware',
  505: 'Imprimante non trouvée',
};

/**
 * 505 gives "Imprimante non trouvée"; a number without an entry, such as 42, gives "Erreur
 * inconnue: 42".
 */
export function printerStatusText(code: number): string {
  return TEXTS[code] ?? `Erreur inconnue: ${code}`;
}
