/*
 * Lets options be picked from a searchable list and added to a group, one at a time from their row
 * or several together. What is shown comes from the search and the family filter; what will be
 * added comes from the ticks, whatever the filters hide. The caller does the adding through onAdd
 * and tells with existingIds what the group already has. Rows for those stay visible but are
 * switched off.
 */
import { memo, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { ArticleService } from '../../catalogue/ArticleService';
import { CheckRow } from '../../catalogue/CheckRow';
import { formatMontant } from '../../data/money/formatMontant';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { EmptyState } from '../../ui/EmptyState';
import { SearchField } from '../../ui/SearchField';
import { Select } from '../../ui/Select';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { Text } from '../../ui/Text';
import { DISABLED_OPACITY } from '../../ui/theme/DISABLED_OPACITY';
import { spacing } from '../../ui/theme/spacing';
import { useStableActions } from '../../ui/useStableActions';
import { useWindow } from '../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../ui/window/getDialogPanelMaxHeight';
import type { Option } from './options';

/**
 * This and NONE share one state with the names of families, so neither may equal a name that a
 * family could have.
 */
const ALL = '__toutes__';
const NONE = '__sans_famille__';
/**
 * Used for both the row style and getItemLayout. If the two differed, the list would compute wrong
 * positions: row 10 is taken to start at 640.
 */
const ROW_HEIGHT = 64;

/**
 * An option without a family gets NONE in place of a name, so that filtering and sorting can treat
 * the family as a string throughout.
 */
const allOptions = remembered(['Article', 'Famille'], () =>
  ArticleService.getSousArticlesLeger().map(({ familleLibelle, ...option }) => ({
    ...option,
    famille: familleLibelle ?? NONE,
  })),
);
/**
 * Derived from the list above, so a field added there is known here too.
 */
type Listed = ReturnType<typeof allOptions>[number];

type Props = {
  /** The ids of those that can't be chosen any more. */
  existingIds: readonly string[];
  /** Gets ids, and answers whether they were added. */
  onAdd: (ids: readonly string[]) => Promise<boolean>;
  /**
   * Called by the dialog itself, and after a joint add that succeeded.
   */
  onClose: () => void;
};

/** Puts options that exist into a group. The caller draws it only while it is open. */
export function AddExistingArticleModal({ existingIds, onAdd, onClose }: Props) {
  const { t } = useTranslation();
  const window = useWindow();
  const options = useRemembered(allOptions);
  const [search, setSearch] = useState('');
  const [famille, setFamille] = useState(ALL);
  // Replaced by a new set at each change and never altered in place, since React compares by
  // identity and would miss the change.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());
  // Each name once, sorted by French rules. The filter compares names, so two families called the
  // same share one entry. NONE may be among them; the select takes it out and puts it last with a
  // label of its own.
  const familles = useMemo(
    () => [...new Set(options.map((option) => option.famille))].sort((a, b) => a.localeCompare(b, 'fr')),
    [options],
  );
  // Both conditions must hold. With ALL the family is not looked at, and the search applies to the
  // option's name alone.
  const shown = options.filter(
    (option) => (famille === ALL || option.famille === famille) && matchesSearch(search, option.libelle),
  );
  // An option can be ticked and then added from its row. Once existingIds has it, this keeps it
  // out of chosen: with a and b ticked and b added, chosen is [a] and the count says 1.
  const isFree = ({ id }: Listed) => !existingIds.includes(id);
  // A search hides what was ticked before it, and takes nothing of it away.
  const chosen = options.filter((option) => isFree(option) && selected.has(option.id)).map(({ id }) => id);

  // The rows are memoised, which helps only while toggle and add stay the same functions from one
  // drawing to the next.
  const { toggle, add } = useStableActions({
    toggle(id: string): void {
      const next = new Set(selected);
      // Set.delete answers false when the id wasn't there, and only then is it added: from {a, b},
      // toggling b gives {a}, and toggling c gives {a, b, c}.
      if (!next.delete(id)) next.add(id);
      setSelected(next);
    },
    // The answer is dropped, so the dialog stays open for the next one, whether or not the option
    // was added.
    add: (id: string) => void onAdd([id]),
  });

  // Selecting all adds the free options now shown to the earlier ticks: with a ticked and a search
  // that shows b, the result is {a, b}. Deselecting clears everything, hidden ticks included. The
  // dialog doesn't scroll, as the list inside scrolls by itself and needs a bounded height.
  return (
    <Dialog
      visible
      title={t('ticket.components.addExistingArticleModal.title')}
      width={700}
      share={0.94}
      height={getDialogPanelMaxHeight(window.height, window.width)}
      scrolls={false}
      closeOnBackdrop={false}
      onClose={onClose}
      actions={
        <Button
          size="lg"
          title={t('ticket.components.addExistingArticleModal.addSelection')}
          disabled={chosen.length === 0}
          onPress={async () => {
            // Closes only when the options were added; otherwise the dialog stays, with its ticks,
            // for another try.
            if (await onAdd(chosen)) onClose();
          }}
          style={styles.confirm}
        />
      }
    >
      <View style={styles.filters}>
        <SearchField
          placeholder={t('ticket.components.addExistingArticleModal.searchPlaceholder')}
          aria-label={t('common.search')}
          spellCheck={false}
          value={search}
          onChangeText={setSearch}
          style={styles.search}
        />
        <Select
          aria-label={t('ticket.components.addExistingArticleModal.labelFamille')}
          options={[
            { value: ALL, label: t('ticket.components.addExistingArticleModal.allFamilles') },
            ...familles.filter((own) => own !== NONE).map((own) => ({ value: own, label: own })),
            ...(familles.includes(NONE)
              ? [{ value: NONE, label: t('ticket.components.addExistingArticleModal.noFamille') }]
              : []),
          ]}
          value={famille}
          onChange={setFamille}
          style={styles.famille}
        />
      </View>
      <View style={styles.selection}>
        <Text variant="hint" style={styles.count}>
          {t('ticket.components.addExistingArticleModal.selectedCount', { count: chosen.length })}
        </Text>
        <Button
          size="sm"
          variant="ghost"
          title={t('common.selectAll')}
          onPress={() => setSelected(new Set([...selected, ...shown.filter(isFree).map(({ id }) => id)]))}
        />
        <Button
          size="sm"
          variant="ghost"
          title={t('common.deselectAll')}
          onPress={() => setSelected(new Set())}
        />
      </View>
      <FlatList<Listed>
        style={styles.list}
        data={shown}
        extraData={[selected, existingIds]}
        keyExtractor={(_, index) => String(index)}
        initialNumToRender={12}
        windowSize={5}
        getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index })}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={
          <EmptyState
            icon="options-outline"
            title={t(`ticket.components.addExistingArticleModal.${search ? 'notFound' : 'noneAvailable'}`)}
            message={t(
              `ticket.components.addExistingArticleModal.${search ? 'tryOtherKeywords' : 'createFirst'}`,
            )}
          />
        }
        renderItem={({ item }) => (
          <ArticleRow
            {...item}
            isSelected={selected.has(item.id)}
            isAdded={existingIds.includes(item.id)}
            onToggle={toggle}
            onAdd={add}
          />
        )}
      />
    </Dialog>
  );
}

type RowProps = Option & {
  /**
   * A boolean rather than the whole set, so one tick changes the props of one row and memo can
   * skip the others.
   */
  isSelected: boolean;
  /** Belongs to the group already. */
  isAdded: boolean;
  onToggle: (id: string) => void;
  onAdd: (id: string) => void;
};

/**
 * The list gets a fresh extraData array at each drawing and so renders its items again, on every
 * letter typed in the search. Memo stops that at rows whose props are unchanged.
 */
const ArticleRow = memo(function ArticleRow(props: RowProps) {
  const { id, libelle, prix, actif, isSelected, isAdded, onToggle, onAdd } = props;
  const { t } = useTranslation();
  // Once added, both the check row and the button are disabled. The button then has no label of
  // its own for screen readers, so its title, which says it is already added, is what they get.
  return (
    <View style={styles.row}>
      <View style={styles.label}>
        <CheckRow
          label={libelle}
          isInactive={!actif}
          hint={formatMontant(prix, { position: 'prefixe' })}
          isChecked={isSelected}
          disabled={isAdded}
          onPress={() => onToggle(id)}
        />
      </View>
      <Button
        size="sm"
        variant="ghost"
        title={t(isAdded ? 'ticket.components.addExistingArticleModal.alreadyAdded' : 'common.add')}
        aria-label={
          isAdded ? undefined : labelled(t('ticket.components.addExistingArticleModal.addArticle'), libelle)
        }
        disabled={isAdded}
        onPress={() => onAdd(id)}
        style={isAdded && styles.added}
      />
    </View>
  );
});

/**
 * The zero minWidth lets a long name shrink instead of pushing the button out of the row.
 */
const styles = StyleSheet.create({
  filters: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug, paddingHorizontal: spacing.md },
  search: { flexGrow: 3, flexBasis: 240 },
  famille: { flexGrow: 1, flexBasis: 160 },
  selection: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', padding: spacing.md },
  count: { flexGrow: 1 },
  label: { flex: 1, minWidth: 0 },
  list: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', height: ROW_HEIGHT, paddingRight: spacing.sm },
  added: { opacity: DISABLED_OPACITY },
  confirm: { flex: 1 },
});
