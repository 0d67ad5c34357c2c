import { ArticleService } from '../../catalogue/ArticleService';
import { addOption } from '../../catalogue/addOption';
import { findArticle, findGroupe } from '../../catalogue/findRecord';
import { storeNewArticle } from '../../catalogue/storeArticle';
import { readAmount } from '../../data/money/readAmount';
import { overStored } from '../../data/overStored';
import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import { remembered } from '../../data/remembered';
import { writeSurely } from '../../data/writeSurely';

export type Option = {
  readonly id: string;
  readonly libelle: string;
  readonly prix: number;
  /** Else the sale doesn't offer it. */
  readonly actif: boolean;
};

const toOption = ({ id, libelle, prix, actif }: Article): Option => ({ id, libelle, prix, actif });

/** The options of a stored group by name, or those that wait for a group to be made, in the order of their choice. */
export const optionsOf = (groupeId: string | null, waiting: readonly string[]) =>
  remembered(['Article', 'GroupeOptions'], (realm): readonly Option[] =>
    groupeId === null
      ? waiting.flatMap((id) => realm.find('Article', id) ?? []).map(toOption)
      : (realm.find('GroupeOptions', groupeId)?.sousArticles ?? [])
          .map(toOption)
          .sort((a, b) => a.libelle.localeCompare(b.libelle, 'fr')),
  );

/** What somebody fills in about an option. */
export type OptionForm = {
  /** None before it is stored for the first time. */
  readonly id: string | null;
  readonly libelle: string;
  readonly familleId: string | null;
  /** As typed. */
  readonly prix: string;
};

export function openOption(id: string | null): OptionForm {
  const option = id === null ? null : findArticle(RealmService.getReadable(), id);
  return {
    id,
    libelle: option?.libelle.toUpperCase() ?? '',
    familleId: option?.famille?.id ?? null,
    prix: option ? String(option.prix) : '',
  };
}

/** Gives the option's id. A new one is put into its group in the same write, unless the group is still to be made. */
export async function saveOption(
  typed: OptionForm,
  opened: OptionForm,
  groupeId: string | null,
): Promise<string> {
  const form = overStored(typed, opened, openOption(typed.id));
  const realm = RealmService.getRealm();
  const prix = form.prix.trim() ? readAmount(form.prix) : 0;
  const fields = {
    libelle: form.libelle.trim().toUpperCase(),
    famille: form.familleId === null ? null : realm.find('Famille', form.familleId),
    prix,
  };
  if (form.id !== null) {
    const stored = findArticle(realm, form.id);
    // Another price than before is the only one from now on.
    const prixType = stored.prix === prix ? stored.prixType : 'unique';
    await ArticleService.updateArticle(form.id, { ...fields, prixType });
    return form.id;
  }
  const id = await writeSurely(() => {
    const option = storeNewArticle(realm, { ...fields, typeArticle: 'sous_article' });
    if (groupeId !== null) addOption(option, findGroupe(realm, groupeId));
    return option.id;
  });
  ArticleService._tellArticle('ARTICLE_CREATED', id);
  return id;
}
