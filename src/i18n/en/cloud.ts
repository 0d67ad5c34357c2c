/*
 * English texts for linking the register with the back office and for the outcome of an exchange
 * with it. Keys and placeholders follow the French object, whose type is imported without its
 * texts. The outcome is split into separate sentences for changes received, items sent, entries
 * refused and sales sent, so that each can be worded by itself.
 */
import type { cloud as fr } from '../fr/cloud';
import type { Translation } from '../TextKey';

/**
 * Keys ending in _one and _other hold whole sentences, because more than the noun changes: for 1
 * refused entry “It stays here”, for 3 “They stay here”. A change to one form usually needs the
 * same change in the other. pushFailed has a single form with “element(s)” instead, and puts its
 * list on a new line.
 */
export const cloud: Translation<typeof fr> = {
  'services.sorvakCloud.notPaired': 'Not linked: link the register with Sorvak Cloud first.',
  'services.sorvakCloud.timeout': "Timed out: the Sorvak Cloud server isn't answering.",
  'services.sorvakCloud.noAddress': "The back office's address isn't set. Call support.",
  'services.sorvakCloud.unsafeAddress': "The back office's address must begin with “https:”.",
  'services.sorvakCloud.noContext': "The back office didn't answer as expected. Try again later.",
  'services.sorvakCloud.pushFailed': 'Sending failed for {{count}} element(s).\n{{elements}}',
  'sorvakCloudPairing.codeRequired': 'Device code required.',
  'sorvakCloudPairing.refused': 'Linking not possible ({{status}})',
  'sorvakCloudPairing.unreadable': 'Invalid answer while linking.',
  'modals.sorvakSync.success.changesApplied':
    'The latest changes made in the back office (items, screens, users and so on) were applied to this register.',
  'modals.sorvakSync.success.upToDate':
    'This register was up to date already. There are no new changes at the moment.',
  'modals.sorvakSync.footer.mayClose': 'The sales go out without this window, too.',
  'modals.sorvakSync.success.articlesSent_one': '{{count}} item was sent to the back office.',
  'modals.sorvakSync.success.articlesSent_other': '{{count}} items were sent to the back office.',
  'modals.sorvakSync.success.changesSent': "This register's changes were sent to the back office.",
  'modals.sorvakSync.success.refused_one':
    "The back office didn't take {{count}} entry of this register. It stays here, and the next update offers it again.",
  'modals.sorvakSync.success.refused_other':
    "The back office didn't take {{count}} entries of this register. They stay here, and the next update offers them again.",
  'modals.sorvakSync.success.salesFailed': "Some sales weren't sent: the next update will try again.",
  'modals.sorvakSync.success.salesSent_one': '{{count}} sales ticket was sent.',
  'modals.sorvakSync.success.salesSent_other': '{{count}} sales tickets were sent.',
};
