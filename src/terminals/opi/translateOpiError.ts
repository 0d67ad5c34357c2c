/**
 * Turns a result code from the terminal into a French sentence for the cashier. The table is keyed
 * by the exact spelling, so case counts, and a code without an entry falls through to the caller's
 * message and then to a general sentence.
 */
const TEXTS: Readonly<Record<string, string>> = {
  Failure: 'La transaction a échoué.',
  Aborted: 'La transaction a été annulée.',
  TimedOut: 'Délai dépassé.',
  FormatError: 'Erreur de format de message.',
  ParsingError: "Erreur d'analyse du message.",
  ValidationError: 'Erreur de validation.',
  DeviceUnavailable: 'Terminal non disponible.',
  AbortedByDevice: 'Transaction annulée par le terminal.',
  CardDeclined: 'Carte refusée par la banque.',
  WrongPIN: 'Code PIN incorrect.',
  CardBlocked: 'Carte bloquée.',
  InsufficientFunds: 'Solde insuffisant.',
  ExpiredCard: 'Carte expirée.',
  NotAllowed: 'Opération non autorisée.',
  InvalidCard: 'Carte invalide.',
  SystemMalfunction: 'Dysfonctionnement du système bancaire.',
  ExceedsWithdrawalLimit: 'Limite de retrait dépassée.',
  SuspectedFraud: 'Suspicion de fraude.',
  TransactionNotPermitted: 'Transaction non autorisée pour cette carte.',
  TerminalDecline: 'Refusé par le terminal.',
  PINTriesExceeded: 'Nombre de tentatives PIN dépassé.',
  ApplicationBlocked: 'Application carte bloquée.',
  API_CANCEL_ECR: "L'opérateur a annulé la transaction.",
};

/** For the cashier: the text of the terminal's result or reason, else the message. */
export function translateOpiError(code: string | null | undefined, message?: string | null): string {
  // `Object.hasOwn` keeps a code such as 'toString' from finding what objects inherit.
  const known = code && Object.hasOwn(TEXTS, code) ? TEXTS[code] : undefined;
  // An empty message counts as none: ('Foo', '') gives the general sentence, ('WrongPIN', 'x')
  // gives 'Code PIN incorrect.'
  return known ?? (message || 'Une erreur inconnue est survenue.');
}
