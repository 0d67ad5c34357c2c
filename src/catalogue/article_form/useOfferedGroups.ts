/*
 * Gives the article form one list of group ids and three ways to change it, whether or not the
 * article is stored yet. For a stored article the list is read from the store and changes are
 * written there; for a new one both happen in local state.
 */
import { useMemo, useState } from 'react';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useChange } from '../../ui/useChange';
import { GroupeOptionsService } from '../GroupeOptionsService';
import { type DialogVariant, onSaleScreen } from '../onSaleScreen';

const { lierGroupeAArticle, delierGroupeDArticle, reorganiserGroupesArticle } = GroupeOptionsService;

/**
 * The ids of the option groups that an article offers, in order. Those of a stored article change in the store at
 * once, whether or not its form is saved later; those of a new one wait here.
 */
export function useOfferedGroups(articleId: string | null, variant?: DialogVariant) {
  const { t } = useTranslation();
  const { change } = useChange();
  const { guardWrite } = useCatalogGuard(onSaleScreen(variant));
  const [chosen, setChosen] = useState<readonly string[]>([]);
  // For a new article the answer is null, which lets the local list through below. A stored
  // article that isn't found gives an empty list instead, so it never falls back to the local one.
  // The memo keeps the same question until articleId changes.
  const stored = useRemembered(
    useMemo(
      () =>
        remembered(['Article'], (realm) =>
          articleId === null
            ? null
            : (realm.find('Article', articleId)?.groupesOptions.map(({ id }) => id) ?? []),
        ),
      [articleId],
    ),
  );
  const ids = stored ?? chosen;

  // Takes both forms of a change: next is the whole new list for local state, store the call that
  // does the same in the store. For a stored article next isn't set anywhere, as the list follows
  // from the store.
  function write(next: readonly string[], log: string, store: (articleId: string) => Promise<unknown>): void {
    const failure = t('cashier.editMode.errors.saveFailed');
    if (articleId === null) setChosen(next);
    else guardWrite(() => void change(() => store(articleId), { failure, log }));
  }

  return {
    ids,
    // Ids already offered are dropped first. The links are made one after the other, so they are
    // asked for in the order given, and a failing one stops those after it.
    add(added: readonly string[]): void {
      const fresh = added.filter((id) => !ids.includes(id));
      write([...ids, ...fresh], 'Erreur lors de la liaison des groupes:', async (article) => {
        for (const id of fresh) await lierGroupeAArticle(id, article);
      });
    },
    remove(id: string): void {
      write(
        ids.filter((other) => other !== id),
        'Erreur lors du déliage du groupe:',
        (article) => delierGroupeDArticle(id, article),
      );
    },
    move(from: number, to: number): void {
      // Takes the id out, then puts it in at its new place: moving 0 to 1 in a, b, c gives b, c
      // and then b, a, c. The place counts in the shortened list, and from must be a valid index.
      const next = ids.toSpliced(from, 1).toSpliced(to, 0, ids[from]!);
      write(next, 'Erreur lors de la réorganisation des groupes:', (article) =>
        reorganiserGroupesArticle(article, next),
      );
    },
  };
}
