/*
 * Shows the active articles in a list that a search text and a family narrow down, and gathers the
 * ticked ones with one colour for their buttons. Articles and placed ids come from remembered
 * queries; filter, selection and colour are state of the dialog. A tick travels from a row through
 * `toggle` into the selection, which outlives any change of the filter. Confirming passes the
 * guard first, then hands ids and colour to the caller, and closes the dialog once that is done.
 */
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { STANDARD_COLORS } from '../../ui/colors/STANDARD_COLORS';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { EmptyState } from '../../ui/EmptyState';
import { SearchField } from '../../ui/SearchField';
import { Select } from '../../ui/Select';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useChange } from '../../ui/useChange';
import { useStableActions } from '../../ui/useStableActions';
import { useWindow } from '../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../ui/window/getDialogPanelMaxHeight';
import { familles } from '../familles';
import { type DialogVariant, type FailureProps, onSaleScreen } from '../onSaleScreen';
import { type ArticleToPlace, articlesOnScreen, articlesToPlace } from './articlesToPlace';
import { BUTTON_COLOR } from './BUTTON_COLOR';
import { PlaceableArticle, ROW_HEIGHT } from './PlaceableArticle';

/**
 * Stands for "no family" in the select, whose options have strings as values; `FamilleFilter`
 * turns it into null and back.
 */
const ALL = '__toutes__';

type Props = FailureProps & {
  /** Articles that have a button on it can't be chosen again. */
  selectedEcran: { readonly id: string } | null;
  /** Places the articles, in the order in which they were ticked; the dialog waits for it, and stays when it fails. */
  onConfirm: (articleIds: readonly string[], couleur: string) => unknown;
  onClose: () => void;
  defaultColor?: string;
  variant?: DialogVariant;
};

/** Chooses articles of the catalogue that get a button. The caller draws it only while it is open. */
export function AddArticleModal(props: Props) {
  // `defaultColor` only sets the colour at the start: a later change of the prop doesn't reach the
  // state.
  const { selectedEcran, onConfirm, onClose, defaultColor = BUTTON_COLOR, variant } = props;
  const { t } = useTranslation();
  const window = useWindow();
  const { change, isRunning } = useChange(props.teller);
  const { isLocal, mayLeave } = onSaleScreen(variant);
  const { guardWrite } = useCatalogGuard({ isLocal });
  // While articles are being stored, the dialog loses its `onClose` and shows that it is running.
  // On the sale screen `mayLeave` is true, so it can be closed even then.
  const isHeld = isRunning && !mayLeave;
  const [search, setSearch] = useState('');
  const [familleId, setFamilleId] = useState<string | null>(null);
  // A set keeps the order of insertion, and `onConfirm` gets the ids in that order. Ticks stay
  // when search or family hide their rows, so the count in the title can exceed what is on the
  // list.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());
  const [color, setColor] = useState(defaultColor);

  const ecranId = selectedEcran?.id ?? null;
  // `articlesOnScreen` builds a new query with each call, so it is kept until the screen changes;
  // otherwise each render would hand over another one. Without a screen the set is empty and every
  // article can be chosen.
  const placed = useRemembered(useMemo(() => articlesOnScreen(ecranId), [ecranId]));
  const articles = useRemembered(articlesToPlace);
  // Both conditions must hold, and a null family lets all articles through. The order stays that
  // of `articlesToPlace`, which is also the order in which "select all" adds them.
  const shown = useMemo(
    () =>
      articles.filter(
        (article) =>
          (familleId === null || article.familleId === familleId) && matchesSearch(search, article.libelle),
      ),
    [articles, familleId, search],
  );
  // Rows that can be ticked. "Select all" takes these rather than `shown`, so that it doesn't add
  // articles whose row is disabled.
  const free = shown.filter(({ id }) => !placed.has(id));
  // True for an empty list as well, so the button then offers to deselect. Deselecting empties the
  // whole selection, including ticks that the filter hides.
  const isAllSelected = free.every(({ id }) => selected.has(id));

  // The rows are memoized and take this handler as a prop: one that changed with each render would
  // draw all of them again.
  const { toggle } = useStableActions({
    toggle(id: string): void {
      // Works on a copy, since React skips the update when it is given the same set again.
      const next = new Set(selected);
      // `delete` returns false when the id wasn't in the set, and only then is it added. An
      // article that is ticked again goes to the end: A, B, then A off and on gives B, A.
      if (!next.delete(id)) next.add(id);
      setSelected(next);
    },
  });

  // `guardWrite` stands outside `change`, so the storing starts only from within the guard. The
  // ids are copied into an array from the selection as it was drawn when the button was pressed.
  const confirm = () =>
    guardWrite(() =>
      change(() => onConfirm([...selected], color), {
        onDone: onClose,
        failure: props.failed ?? t('cashier.editMode.errors.saveFailed'),
        log: "Erreur lors de l'ajout des articles:",
      }),
    );

  // The dialog doesn't scroll itself, because the `FlatList` does and needs a bounded height to
  // draw only part of its rows. `extraData` names selection and placed ids: `data` stays the same
  // when only a tick changes, and the list would not redraw its rows.
  return (
    <Dialog
      visible
      title={t('modals.addArticle.titleCount', { count: selected.size })}
      width={600}
      height={getDialogPanelMaxHeight(window.height, window.width)}
      scrolls={false}
      closeOnBackdrop={false}
      closeLabel={t('modals.addArticle.close')}
      onClose={isHeld ? undefined : onClose}
      actions={
        <>
          <ColorChoice value={color} onChange={setColor} />
          <AnswerButtons
            cancel={t('modals.addArticle.buttons.cancel')}
            onCancel={onClose}
            confirm={t('modals.addArticle.buttons.add', { count: selected.size })}
            onConfirm={confirm}
            disabled={selected.size === 0}
            running={isHeld}
            waiting={isRunning}
          />
        </>
      }
    >
      <View style={styles.filters}>
        <SearchField
          placeholder={t('modals.addArticle.search.placeholder')}
          aria-label={t('modals.addArticle.search.label')}
          spellCheck={false}
          value={search}
          onChangeText={setSearch}
          style={styles.search}
        />
        <FamilleFilter familleId={familleId} onChange={setFamilleId} />
      </View>
      <View style={styles.heading}>
        <Text variant="row" style={styles.label}>
          {t('modals.addArticle.articles.sectionTitle', { count: shown.length })}
        </Text>
        <Button
          size="sm"
          variant="ghost"
          title={t(
            isAllSelected ? 'modals.addArticle.articles.deselectAll' : 'modals.addArticle.articles.selectAll',
          )}
          onPress={() =>
            setSelected(new Set(isAllSelected ? [] : [...selected, ...free.map(({ id }) => id)]))
          }
        />
      </View>
      <FlatList<ArticleToPlace>
        style={styles.list}
        data={shown}
        extraData={[selected, placed]}
        // The rows stay and take other articles with each key that is typed: faster than new ones.
        keyExtractor={(_, index) => String(index)}
        initialNumToRender={8}
        windowSize={3}
        getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index })}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={
          <EmptyState icon="search-outline" title={t('modals.addArticle.articles.empty')} />
        }
        renderItem={({ item }) => (
          <PlaceableArticle
            id={item.id}
            libelle={item.libelle}
            prix={item.prix === 0 ? t('modals.addArticle.articles.freePrice') : formatMontant(item.prix)}
            isChecked={selected.has(item.id)}
            isPlaced={placed.has(item.id)}
            onToggle={toggle}
          />
        )}
      />
    </Dialog>
  );
}

/**
 * Null means all families.
 */
type FilterProps = { familleId: string | null; onChange: (familleId: string | null) => void };

/**
 * The choice is disabled while there are no families, since "all" would be its only option.
 */
function FamilleFilter({ familleId, onChange }: FilterProps) {
  const { t } = useTranslation();
  const choices = useRemembered(familles);
  return (
    <Select
      aria-label={t('modals.addArticle.famille.label')}
      disabled={choices.length === 0}
      options={[
        { value: ALL, label: t('modals.addArticle.famille.all') },
        ...choices.map(({ id, libelle }) => ({ value: id, label: libelle })),
      ]}
      value={familleId ?? ALL}
      onChange={(chosen) => onChange(chosen === ALL ? null : chosen)}
      style={styles.famille}
    />
  );
}

/**
 * The colour belongs to the dialog above; only whether the picker is open is kept here.
 */
type ColorProps = { value: string; onChange: (color: string) => void };

/**
 * Opens the picker in a second dialog, which is mounted only while it is needed. Closing that one
 * leaves the colour as it was.
 */
function ColorChoice({ value, onChange }: ColorProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Touchable
        aria-label={t('modals.addArticle.color.openPickerLabel')}
        onPress={() => setIsOpen(true)}
        style={styles.color}
      >
        <View style={[styles.swatch, { backgroundColor: value, borderColor: colors.border }]} />
        <Text>{t('modals.addArticle.color.label')}</Text>
      </Touchable>
      {isOpen ? (
        <Dialog
          visible
          title={t('modals.addArticle.color.pickerTitle')}
          width={420}
          onClose={() => setIsOpen(false)}
        >
          <ColorPicker
            label={t('modals.addArticle.color.label')}
            colors={STANDARD_COLORS}
            value={value}
            onChange={(color) => {
              // Choosing a colour is the answer at once: it goes up to the dialog and the picker
              // closes, with no further button.
              onChange(color);
              setIsOpen(false);
            }}
          />
        </Dialog>
      ) : null}
    </>
  );
}

/**
 * Search and family share a row while their 240 and 160 fit, and wrap otherwise. Spare width is
 * split 3 to 1: of 100 more, the search gets 75 and is 315 wide, the family 185.
 */
const styles = StyleSheet.create({
  filters: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug, paddingHorizontal: spacing.md },
  search: { flexGrow: 3, flexBasis: 240 },
  famille: { flexGrow: 1, flexBasis: 160 },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
  },
  label: { flex: 1 },
  list: { flex: 1 },
  color: {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 44,
  },
  swatch: { width: 40, height: 40, borderRadius: corners.round, borderWidth: 1 },
});
