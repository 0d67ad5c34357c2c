/*
 * Turns the menu's option definitions into GroupeOptions records and links them both ways: each
 * group to the sous-articles it offers and the dishes it goes with, and each of those back to its
 * groups. Names become articles through a lookup that reads buttons and articles once. The links
 * from dish to groups are gathered in a map and written only after the last group exists.
 */
import { generateUUID } from '../../src/data/generateUUID';
import type { Article } from '../../src/data/records';
import type { ObjectStore } from '../../src/data/store/ObjectStore';
import { TYPE_BOUTON } from '../../src/data/TYPE_BOUTON';
import { options } from './menu/options';

/** The articles whose button lies in a folder, by its label, and single ones by their own names. */
function findOffered(realm: ObjectStore): (name: string) => Article[] {
  const boutons = realm.all('BoutonEcran').toArray();
  const articles = realm.all('Article').where({ typeArticle: 'normal' }).toArray();
  return (name) => {
    const dossier = boutons.find(
      (bouton) => bouton.typeBouton === TYPE_BOUTON.DOSSIER && bouton.libelleBouton === name,
    );
    // Without a folder of that name the set stays empty, and only an article's own libelle can
    // match.
    const ids = new Set(boutons.filter((b) => dossier && b.idParent === dossier.id).map((b) => b.idArticle));
    const found = articles.filter((article) => article.libelle === name || ids.has(article.id));
    if (found.length === 0) throw new Error(`The menu has no ${name}`);
    return found;
  };
}

/** Offers the options with their dishes. Runs inside the caller's write transaction. */
export function writeOptions(realm: ObjectStore): void {
  const offered = findOffered(realm);
  const dateCreation = new Date();
  // The groups take their sous-articles off the front of this list by count alone: with 3 choices
  // and then 2, the first group gets places 0 to 2 and the second 3 and 4. The order of the list
  // therefore decides what ends up in which group.
  const sousArticles = realm.all('Article').where({ typeArticle: 'sous_article' }).toArray();
  const groupes = new Map<Article, string[]>();
  for (const { libelle, choixMin, choixMax, prixForce, options: choices, pour, sauf = [] } of options) {
    const spared = sauf.flatMap(offered);
    // A dish named both directly and through its folder counts once.
    const articles = [...new Set(pour.flatMap(offered))].filter((article) => !spared.includes(article));
    const groupe = realm.create('GroupeOptions', {
      id: generateUUID(),
      libelle,
      choixMin,
      choixMax,
      forcerPrix: prixForce !== undefined,
      prixForce,
      actif: true,
      dateCreation,
      sousArticles: sousArticles.splice(0, choices.length),
      articles,
    });
    for (const option of groupe.sousArticles) option.groupeOptions = groupe;
    for (const article of articles) groupes.set(article, [...(groupes.get(article) ?? []), groupe.id]);
  }
  for (const [article, ids] of groupes)
    article.groupesOptions = ids.map((id) => realm.find('GroupeOptions', id)!);
}
