/**
 * French texts for printing that failed or is delayed, and for checking a printer's connection.
 * The English table takes its keys from this object's type. The slips texts separate a ticket that
 * comes later by itself from one that is lost or unsure, where someone must send, call or say the
 * order again. The “more” pair counts further orders: 1 gives “1 autre commande”, 3 gives “3
 * autres commandes”. The check texts start in lower case, so they fit after other words.
 */
export const printing = {
  'printing.slips.noAnswer': '{{imprimante}} ne répond pas',
  'printing.slips.more_one': '{{count}} autre commande',
  'printing.slips.more_other': '{{count}} autres commandes',
  'printing.slips.comesLater': "S'imprimera dès que l'imprimante répondra.",
  'printing.slips.lost': 'Bon non imprimé : {{imprimante}}',
  'printing.slips.unsure': 'Bon peut-être non imprimé : {{imprimante}}',
  'printing.slips.sendAgain': 'Envoyez la commande à nouveau en production.',
  'printing.slips.callAgain': 'Appelez la suite à nouveau.',
  'printing.slips.sayIt': 'Annoncez-le de vive voix.',
  'printing.kitchen.neverCalled': 'À demander en cuisine : {{plats}}',
  'printing.kitchen.takenOff': 'Ne plus préparer : {{plats}}',
  'printing.receiptFailed': "Le ticket {{numero}} n'a pas été imprimé.",
  'printing.sessionFailed':
    "Le récapitulatif de la session n'a pas été imprimé. Pour le réimprimer : {{onglet}}, {{page}}.",
  'printing.callNotStored': "Table {{table}} : la suite {{niveau}} n'a pas pu être appelée.",
  'printing.check.ip':
    "vérifiez l'adresse et le port, et que l'imprimante est allumée et sur le réseau de la caisse.",
  'printing.check.com': "vérifiez le port, la vitesse et le câble, et que l'imprimante est allumée.",
  'printing.check.bt':
    "vérifiez que l'imprimante est allumée et appairée, et qu'elle a un canal série (rfcomm bind).",
  'printing.check.usb':
    "vérifiez que l'imprimante est allumée et branchée, et que le compte de la caisse est dans le groupe « lp ».",
  'printing.check.builtIn': "vérifiez le papier et le capot de l'imprimante.",
  'printing.alreadyThere': "L'imprimante « {{name}} » utilise déjà cette connexion.",
} as const;
