/**
 * Gives the cashier a readable French sentence for a failed operation. The SDK's code is looked up
 * first, because its text here is written for the person at the register; the message that came
 * with it serves only when the code is absent or not listed. A code that isn't listed doesn't
 * appear in the sentence itself.
 */
const TEXTS: Readonly<Record<string, string>> = {
  API_CANCEL_ECR: "L'opérateur a annulé la transaction.",
  CARDHOLDER_STOP: 'Le client a annulé la transaction.',
  CARDHOLDER_TIMEOUT: "Le client n'a pas répondu à temps.",
  CARD_INSERTION_TIMEOUT: "Le client n'a pas inséré sa carte à temps.",
  CARD_REMOVED: 'La carte a été retirée par le client.',
  CARD_READ_TIMEOUT: 'Délai de lecture de la carte dépassé.',
  DECLINED_GENERIC: 'Paiement refusé par la banque.',
  DECLINED_WRONG_PIN: 'Code PIN incorrect.',
  DECLINED_CARD_BLOCKED: 'Carte bloquée.',
  DECLINED_SALDO_TOO_LOW: 'Solde insuffisant.',
  DECLINED_CVM_FAILED: "Vérification d'identité échouée.",
  DECLINED_SECURITY_ISSUE: 'Refusé pour raison de sécurité.',
  DECLINED_USAGE_CONTROL: "Limite d'utilisation de la carte atteinte.",
  DECLINED_DOUBLE_TRANSACTION: 'Transaction en double détectée.',
  DECLINED_CARD_ERROR: 'Erreur de carte.',
  DECLINED_CARD_EXPIRED: 'Carte expirée.',
  DECLINED_TRX_INVALID: 'Transaction invalide.',
  DECLINED_TRY_LATER: 'Réessayez plus tard.',
  DECLINED_TRY_ANOTHER_INTERFACE: 'Essayez un autre mode de lecture (puce, sans contact...).',
  DECLINED_INVALID_MERCHANT: 'Commerçant non reconnu.',
  DECLINED_WRONG_CURRENCY: 'Devise incorrecte.',
  DECLINED_AMOUNT_INVALID: 'Montant invalide.',
  DECLINED_NOT_SUPPORTED: 'Type de carte non supporté.',
  DECLINED_SERVICE_NOT_ALLOWED: 'Service non autorisé pour cette carte.',
  CARD_NOT_READABLE: 'Carte illisible. Réessayez ou utilisez un autre mode.',
  CARD_READ_ERROR: 'Erreur de lecture de la carte.',
  CARD_INVALID_DATA: 'Données de carte invalides.',
  CARD_FUNCTION_NOT_ALLOWED: 'Fonction non autorisée pour cette carte.',
  CARD_BLACKLISTED: 'Carte sur liste noire.',
  UNKNOWN_CARD: 'Carte non reconnue.',
  TRX_NO_COMMON_APPLICATIONS: 'Aucune application commune trouvée sur la carte.',
  TRX_LIMIT_EXCEEDED: 'Montant maximum dépassé.',
  API_CONNECT_FAIL_TERMINAL: 'Impossible de se connecter au terminal.',
  API_CONNECTION_LOST_TERMINAL: 'Connexion au terminal perdue.',
  API_TIMEOUT_TERMINAL: 'Délai de connexion au terminal dépassé.',
  TIM_CONNECT_FAIL_PAYMENT_HOST: "Le terminal n'a pas pu contacter le serveur de paiement.",
  TIM_CONNECTION_LOST_PAYMENT_HOST: 'Connexion au serveur de paiement perdue.',
  TIM_COMMUNICATION_FAILURE: 'Erreur de communication.',
  HOST_TIMEOUT_OUTCOME_UNKNOWN: 'Délai dépassé avec la banque. Vérifiez le statut via un autre canal.',
  REQUEST_PENDING: 'Le terminal est occupé par une autre opération.',
  BUSY_OTHER_CONTROLLER: 'Le terminal est utilisé par un autre poste.',
  BUSY_MAINTENANCE: 'Le terminal est en maintenance.',
  TRX_COMMIT_TIMEOUT: 'Délai de confirmation dépassé. La transaction a été annulée automatiquement.',
  TRX_ROLLBACK_IMPOSSIBLE: "Impossible d'annuler la transaction.",
  CCR_UNAVAILABLE: 'Lecteur de puce non disponible.',
  NFC_UNAVAILABLE: 'Lecteur sans contact non disponible.',
  PIN_PAD_UNAVAILABLE: 'Clavier PIN non disponible.',
  PIN_PAD_TAMPERED: 'Le clavier PIN a été altéré. Contactez le support.',
};

/** For the cashier: the text of the SDK's code, else the message without what only the SDK's makers understand. */
export function translateTimError(code: string | null | undefined, message?: string | null): string {
  // hasOwn keeps the lookup to the listed codes. A plain TEXTS[code] would also find what every
  // object inherits, so a code such as "toString" would return a function instead of a text.
  const known = code && Object.hasOwn(TEXTS, code) ? TEXTS[code] : undefined;
  if (known) return known;
  // The order counts, since both patterns match only at the start: the class name has to go before
  // "Erreur de ...:" can stand first. "com.six.timapi.TimException: Erreur de paiement: carte
  // refusée" becomes "Erreur de paiement: carte refusée" and then "carte refusée". The second
  // pattern ends at the first colon, so later colons stay in the text, and a message without any
  // colon is left whole.
  const text = (message ?? '')
    .replace(/^com\.six\.timapi\.TimException:\s*/i, '')
    .replace(/^Erreur de [^:]*:\s*/i, '');
  // Reached with an empty text when there was no message, or when it consisted of nothing but the
  // prefixes.
  return text || 'Une erreur inconnue est survenue.';
}
