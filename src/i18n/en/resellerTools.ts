/*
 * English texts for the reseller dialogs: the password prompt, the form that changes the dates of
 * a range of tickets, the question before the change and the messages after it. The texts follow
 * that order of steps. Their keys are taken from the type of the French object, so a new text
 * starts there.
 */
import type { resellerTools as fr } from '../fr/resellerTools';
import type { Translation } from '../TextKey';

/**
 * The form and the question describe one effect from two sides: the time of day is kept, the
 * original date is lost. The question has two forms: for 1 it speaks of “Its original date”, for
 * 12 of “12 tickets, of all registers”, which warns that the range is not limited to this
 * register. updateSuccess holds two independent numbers, which one singular and plural pair can't
 * cover, hence “1 ticket(s) and 2 payment(s)”. By the wording of invalidRange, equal numbers are
 * allowed: 5 to 5 names a single ticket number, 10 to 1 is refused.
 */
export const resellerTools: Translation<typeof fr> = {
  'modals.resellerTools.close': 'Close',
  'modals.resellerTools.buttons.cancel': 'Cancel',
  'modals.resellerTools.buttons.validate': 'Validate',
  'modals.resellerTools.buttons.close2': 'Close',
  'modals.resellerTools.resellerPassword.title': 'Reseller Options',
  'modals.resellerTools.resellerPassword.description':
    'Access restricted to resellers. Please enter the password.',
  'modals.resellerTools.resellerPassword.label': 'Password',
  'modals.resellerTools.resellerPassword.placeholder': 'Enter password',
  'modals.resellerTools.resellerOptions.title': 'Reseller Options',
  'modals.resellerTools.resellerOptions.updateDates.title': 'Update ticket dates',
  'modals.resellerTools.resellerOptions.updateDates.description':
    'Allows correcting ticket dates if the POS clock was incorrectly set. The original time will be preserved.',
  'modals.resellerTools.resellerOptions.updateDates.labelStart': 'Starting ticket number',
  'modals.resellerTools.resellerOptions.updateDates.labelEnd': 'Ending ticket number',
  'modals.resellerTools.resellerOptions.updateDates.placeholderStart': 'E.g: 1',
  'modals.resellerTools.resellerOptions.updateDates.placeholderEnd': 'E.g: 10',
  'modals.resellerTools.resellerOptions.updateDates.newDate': 'New date',
  'modals.resellerTools.resellerOptions.updateDates.apply': 'Apply changes',
  'modals.resellerTools.resellerOptions.updateDates.applying': 'Updating...',
  'modals.resellerTools.resellerOptions.updateDates.warning':
    'Warning: This action permanently modifies data. Make sure to back up your data before proceeding.',
  'modals.resellerTools.dialogs.question.title': 'Change the date of these tickets?',
  'modals.resellerTools.dialogs.question.message_one':
    '{{count}} ticket will be dated {{date}}. Its original date will be lost.',
  'modals.resellerTools.dialogs.question.message_other':
    '{{count}} tickets, of all registers, will be dated {{date}}. Their original dates will be lost.',
  'modals.resellerTools.dialogs.updateSuccess.title': 'Success',
  'modals.resellerTools.dialogs.updateSuccess.message':
    '{{tickets}} ticket(s) and {{payments}} payment(s) have been updated.',
  'modals.resellerTools.dialogs.invalidNumbers.message': 'Please enter valid ticket numbers.',
  'modals.resellerTools.dialogs.invalidRange.message':
    'The starting number must be less than or equal to the ending number.',
  'modals.resellerTools.dialogs.updateError.message': 'An error occurred while updating the dates.',
  'modals.resellerTools.dialogs.wrongPassword.message': 'Incorrect password.',
  'modals.resellerTools.dialogs.confirm': 'OK',
};
