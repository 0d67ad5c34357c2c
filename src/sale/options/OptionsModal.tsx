/*
 * Shows a dialog that configures a number of units of one article, one after the other. The
 * selections of all units live together in one `Work` state, and the current unit is an index into
 * them. Tiles send updaters that change only the current unit; headers, unit cards, prices and the
 * footer button are worked out from the same state. The button stays disabled until the current
 * unit is valid, then leads to the next one, and on the last unit hands over all lines and closes.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ArticleVendu } from '../../cart/ArticleVendu';
import { formatMontant } from '../../data/money/formatMontant';
import { exactAmount } from '../../data/money/roundToStep';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';
import { Modal } from '../../ui/Modal';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import {
  construireLigne,
  construireSelectionsForcees,
  construireSousArticles,
  type LigneArticle,
  type OptionSelection,
} from './groupesForces';
import { OptionGroupHeader } from './OptionGroupHeader';
import { OptionTiles } from './OptionTiles';
import { estUniteValide, prixUnite } from './optionSelection';
import { UnitCard } from './UnitCard';

/** From this width on all units stand beside the options. */
const ROOM_FOR_UNITS = 768;
/** The least that an option takes, with the gap beside it. */
const OPTION_WIDTH = 150 + spacing.snug;

/**
 * Only what the dialog reads. The type parameter `A` carries the caller's full article type
 * through to the confirmed lines.
 */
type Article = Pick<ArticleVendu, 'nom' | 'libelle' | 'prix'> & {
  readonly groupesOptions?: readonly SerializedGroupeOptions[] | null;
};

type Props<A extends Article> = {
  visible: boolean;
  article: A | null;
  /** How many units are configured, one after the other. */
  quantity: number;
  /** Gets one line for each unit; `onClose` follows. */
  onConfirm: (lignes: LigneArticle<A>[]) => void;
  /**
   * Called by the close button, by the modal's own close request and after `onConfirm`, so it
   * can't tell a cancelled dialog from a confirmed one.
   */
  onClose: () => void;
};

/** Asks for the options of an article, unit by unit. */
export function OptionsModal<A extends Article>({ visible, article, ...others }: Props<A>) {
  // `OptionChoice` is mounted only with an article, so it can rely on having one, and its state is
  // dropped when the article becomes null.
  return (
    <Modal visible={visible && article !== null} onRequestClose={others.onClose}>
      {article ? <OptionChoice article={article} {...others} /> : null}
    </Modal>
  );
}

/**
 * `selections` has one entry for each unit and `current` is an index into it, from 0. Article and
 * quantity are kept beside them to notice when the props have moved on.
 */
type Work<A> = {
  readonly article: A;
  readonly quantity: number;
  readonly selections: readonly OptionSelection[];
  readonly current: number;
};

/**
 * All units start with the same map, in which the groups that leave no choice are already filled.
 * Sharing it works because the functions that change a selection return new maps; changing one in
 * place would alter every unit.
 */
function begin<A extends Article>(article: A, quantity: number): Work<A> {
  const selection = construireSelectionsForcees(article.groupesOptions);
  return {
    article,
    quantity,
    selections: Array.from({ length: quantity }, () => selection),
    current: 0,
  };
}

function OptionChoice<A extends Article>({
  article,
  quantity,
  onConfirm,
  onClose,
}: Omit<Props<A>, 'visible' | 'article'> & { article: A }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width } = useWindow();
  const [work, setWork] = useState(() => begin(article, quantity));
  // Setting state while rendering makes React render again at once, so old selections are never
  // shown with a new article. It ends there because the new state holds the very values compared.
  // The article is compared by identity: an equal copy also starts the work over.
  if (work.article !== article || work.quantity !== quantity) setWork(begin(article, quantity));
  const { selections, current } = work;
  const list = useRef<ScrollView>(null);
  // The unit last drawn. It equals `current` on mount, so the effect scrolls only when the unit
  // changes, not when the dialog opens.
  const shown = useRef(current);

  useEffect(() => {
    if (shown.current !== current) list.current?.scrollTo({ y: 0, animated: true });
    shown.current = current;
  }, [current]);

  const showsUnits = width >= ROOM_FOR_UNITS;
  // Beside the unit list the options have 70% of the width: 537.6 of 768, before the margins at
  // both sides are taken off. `|| 1` keeps one column on a very narrow window, since the tiles
  // divide by this number.
  const columns = Math.floor(((showsUnits ? 0.7 : 1) * width - 2 * spacing.md) / OPTION_WIDTH) || 1;
  const groupes = article.groupesOptions ?? [];
  // With a quantity of 0 there is no selection at all; the empty map keeps the lookups below
  // working.
  const selection = selections[current] ?? new Map();
  const name = article.nom || article.libelle || '';
  // `current` counts from 0, the texts from 1. Of three units, index 0 offers "Suivant (2/3)",
  // hence `current + 2` in the title, and index 2 is the last.
  const isLast = current === quantity - 1;
  // In the order of the units; both the cards and the total in the footer use it.
  const prices = selections.map((own) => prixUnite(article.prix, groupes, own));
  // Goes by the unit and selection in `latest`, not those of this render, so taps that come before
  // a redraw add up.
  const change = (next: (selection: OptionSelection) => OptionSelection) =>
    setWork((latest) => ({
      ...latest,
      selections: latest.selections.map((own, unit) => (unit === latest.current ? next(own) : own)),
    }));

  // Going forward is possible only through this button, as later cards are disabled. So all units
  // before the current one are valid, and on the last unit all of them are. Whoever goes back
  // passes through the units in between again, whose selections are kept.
  function goOn(): void {
    if (!isLast) {
      // Uses `current` of this render on purpose of order: two presses before a redraw set the
      // same number and don't skip a unit.
      setWork((latest) => ({ ...latest, current: current + 1 }));
      return;
    }
    // Equal units aren't merged here: three units give three lines of quantity 1, with `itemIndex`
    // 1 to 3.
    onConfirm(
      selections.map((own, unit) =>
        construireLigne(article, construireSousArticles(groupes, own), quantity, unit),
      ),
    );
    onClose();
  }

  // The children of the options' scroll view alternate between header and tiles, so the header of
  // group n is child 2n: 0, 2, 4 for three groups. A child added in between, or a pair wrapped in
  // one element, would make the wrong ones stick.
  return (
    <View
      role="dialog"
      aria-modal
      aria-label={name}
      style={[styles.screen, { backgroundColor: colors.background }]}
    >
      <View style={[styles.header, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
        <View style={styles.heading}>
          <Text role="heading" variant="title" numberOfLines={1}>
            {name}
          </Text>
          <Text variant="hint" color={colors.textSecondary}>
            {quantity > 1
              ? t('ticket.components.optionsModal.configArticle', { current: current + 1, total: quantity })
              : `${quantity}x ${formatMontant(article.prix)}`}
          </Text>
        </View>
        <IconButton icon="close" label={t('common.close')} onPress={onClose} />
      </View>
      <View style={styles.body}>
        {showsUnits ? (
          <ScrollView
            style={[styles.units, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}
            contentContainerStyle={styles.unitList}
          >
            {selections.map((own, unit) => (
              <UnitCard
                // biome-ignore lint/suspicious/noArrayIndexKey: a unit is its place
                key={unit}
                name={name}
                basePrice={article.prix ?? 0}
                price={prices[unit]!}
                groupes={groupes}
                selection={own}
                state={unit === current ? 'current' : unit < current ? 'done' : 'waiting'}
                onPress={() => setWork((latest) => ({ ...latest, current: unit }))}
              />
            ))}
          </ScrollView>
        ) : null}
        <ScrollView
          ref={list}
          style={styles.groups}
          contentContainerStyle={styles.groupList}
          stickyHeaderIndices={groupes.map((_, place) => 2 * place)}
        >
          {groupes.flatMap((groupe) => [
            <OptionGroupHeader key={`${groupe.id} header`} groupe={groupe} selection={selection} />,
            <OptionTiles
              key={groupe.id}
              groupe={groupe}
              selection={selection}
              columns={columns}
              onChange={change}
            />,
          ])}
        </ScrollView>
      </View>
      <View style={[styles.footer, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
        <View style={styles.total}>
          <Text variant="hint" color={colors.textSecondary}>
            {t('ticket.components.optionsModal.total')}
          </Text>
          <Text role="status" variant="total">
            {formatMontant(exactAmount(prices.reduce((sum, price) => sum + price, 0)))}
          </Text>
        </View>
        <Button
          size="lg"
          disabled={!estUniteValide(selection, groupes)}
          title={
            isLast
              ? t('ticket.components.optionsModal.ajouterAuPanier')
              : t('ticket.components.optionsModal.suivant', { current: current + 2, total: quantity })
          }
          onPress={goOn}
          style={styles.confirm}
        />
      </View>
    </View>
  );
}

/**
 * The 30% of `units` belongs together with the 0.7 in the calculation of `columns`; change both or
 * the tiles get the wrong width.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    paddingVertical: spacing.sm,
    borderBottomWidth: 1,
  },
  heading: { flex: 1 },
  body: { flex: 1, flexDirection: 'row' },
  units: { flexGrow: 0, flexShrink: 0, flexBasis: '30%', borderRightWidth: 1 },
  unitList: { gap: spacing.snug, padding: spacing.md },
  groups: { flex: 1 },
  groupList: { paddingBottom: spacing.md },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
    borderTopWidth: 1,
  },
  total: { flexShrink: 0 },
  confirm: { flexShrink: 1, flexGrow: 1, maxWidth: 360 },
});
