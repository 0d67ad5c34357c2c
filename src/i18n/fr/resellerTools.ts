/** What a reseller may do to the register. */
export const resellerTools = {
  'modals.resellerTools.close': 'Fermer',
  'modals.resellerTools.buttons.cancel': 'Annuler',
  'modals.resellerTools.buttons.validate': 'Valider',
  'modals.resellerTools.buttons.close2': 'Fermer',
  'modals.resellerTools.resellerPassword.title': 'Options Revendeurs',
  'modals.resellerTools.resellerPassword.description':
    'Accès réservé aux revendeurs. Veuillez saisir le mot de passe.',
  'modals.resellerTools.resellerPassword.label': 'Mot de passe',
  'modals.resellerTools.resellerPassword.placeholder': 'Saisir le mot de passe',
  'modals.resellerTools.resellerOptions.title': 'Options Revendeurs',
  'modals.resellerTools.resellerOptions.updateDates.title': 'Modifier les dates des tickets',
  'modals.resellerTools.resellerOptions.updateDates.description':
    "Permet de corriger la date des tickets si l'horloge du POS était mal réglée. L'heure d'origine sera conservée.",
  'modals.resellerTools.resellerOptions.updateDates.labelStart': 'Numéro de ticket de départ',
  'modals.resellerTools.resellerOptions.updateDates.labelEnd': 'Numéro de ticket de fin',
  'modals.resellerTools.resellerOptions.updateDates.placeholderStart': 'Ex: 1',
  'modals.resellerTools.resellerOptions.updateDates.placeholderEnd': 'Ex: 10',
  'modals.resellerTools.resellerOptions.updateDates.newDate': 'Nouvelle date',
  'modals.resellerTools.resellerOptions.updateDates.apply': 'Appliquer les modifications',
  'modals.resellerTools.resellerOptions.updateDates.applying': 'Mise à jour en cours...',
  'modals.resellerTools.resellerOptions.updateDates.warning':
    'Attention : Cette action modifie définitivement les données. Assurez-vous de sauvegarder vos données avant de procéder.',
  'modals.resellerTools.dialogs.question.title': 'Changer la date de ces tickets ?',
  'modals.resellerTools.dialogs.question.message_one':
    "{{count}} ticket sera daté du {{date}}. Sa date d'origine sera perdue.",
  'modals.resellerTools.dialogs.question.message_other':
    "{{count}} tickets, de toutes les caisses, seront datés du {{date}}. Leurs dates d'origine seront perdues.",
  'modals.resellerTools.dialogs.updateSuccess.title': 'Succès',
  'modals.resellerTools.dialogs.updateSuccess.message':
    '{{tickets}} ticket(s) et {{payments}} paiement(s) ont été mis à jour.',
  'modals.resellerTools.dialogs.invalidNumbers.message': 'Veuillez saisir des numéros de ticket valides.',
  'modals.resellerTools.dialogs.invalidRange.message':
    'Le numéro de départ doit être inférieur ou égal au numéro de fin.',
  'modals.resellerTools.dialogs.updateError.message':
    'Une erreur est survenue lors de la mise à jour des dates.',
  'modals.resellerTools.dialogs.wrongPassword.message': 'Mot de passe incorrect.',
  'modals.resellerTools.dialogs.confirm': 'OK',
} as const;
