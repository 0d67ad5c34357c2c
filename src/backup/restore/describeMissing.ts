/*
 * Turns the counts of unreadable records into one line for the operator. Each type is looked up
 * among the screens' titles, counts under the same title are added up, and types without a title
 * go into one sum at the end.
 */
import type { TypeName } from '../../data/schema/schemas';
import { i18n } from '../../i18n/i18n';
import type { TextKey } from '../../i18n/TextKey';

/** Where an operator finds what is stored under these types. */
const WORDS: readonly (readonly [TextKey, readonly TypeName[]])[] = [
  ['main.tabs.tickets', ['Ticket', 'LigneTicket', 'PaiementTicket', 'SousArticle', 'InfosLigne', 'RecuCB']],
  ['settings.menu.articles.title', ['Article']],
  ['settings.menu.groupesOptions.title', ['GroupeOptions']],
  ['settings.menu.familles.title', ['Famille', 'SousFamille']],
  ['settings.menu.ecrans.title', ['Ecran', 'BoutonEcran']],
  ['settings.menu.tva.title', ['TVA', 'Taxe', 'ProfilTaxe', 'ProfilTaxeRegle', 'FamilleProfilTaxe']],
  ['settings.menu.paiements.title', ['ModePaiement']],
  ['settings.menu.devises.title', ['Devise']],
  ['settings.menu.remises.title', ['Remise']],
  ['settings.menu.utilisateurs.title', ['Utilisateur', 'GroupeUtilisateur', 'Permission']],
  ['settings.imprimantes.title', ['Imprimante']],
  ['settings.centresProduction.title', ['CentreProduction']],
  ['floorPlan.title', ['Salle', 'ElementPlan']],
  ['cashSession.railAction', ['SessionCaisse', 'FondDevise', 'MouvementCaisse']],
  ['main.tabs.settings', ['Configuration']],
];

/** What a backup couldn't bring back, in the words of the screens: "Remises (2)". Anything else is counted. */
export function describeMissing(missing: Readonly<Record<string, number>>): string {
  let others = 0;
  const named = new Map<TextKey, number>();
  for (const [type, count] of Object.entries(missing)) {
    // The keys come from the backup and may name no known type; then `word` is undefined and the
    // count goes to the others.
    const [word] = WORDS.find(([, types]) => types.includes(type as TypeName)) ?? [];
    // Types share titles: one Ticket and two LigneTicket make a single entry with 3.
    if (word) named.set(word, (named.get(word) ?? 0) + count);
    else others += count;
  }
  const texts = Array.from(named, ([word, count]) => `${i18n.t(word as 'main.tabs.tickets')} (${count})`);
  // Comes last whatever the order in `missing`.
  if (others > 0) texts.push(i18n.t('services.backup.otherRecords', { count: others }));
  // With nothing missing this is an empty text, which callers can test for.
  return texts.join(', ');
}
