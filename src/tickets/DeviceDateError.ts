/** The clock stands hours before the last ticket: what is sold now would count for a wrong day. */
export class DeviceDateError extends Error {
  readonly code = 'DEVICE_DATE_BEHIND';

  constructor(readonly lastTicketDate: Date) {
    super(
      "La date du matériel semble incorrecte. Veuillez vérifier et mettre à jour la date/heure de votre appareil avant d'enregistrer un ticket.",
    );
  }
}
