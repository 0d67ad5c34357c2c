/*
 * Draws one cart line: course tag, quantity, name, discount, price and VAT letter, then its
 * options, its note and the button that opens its actions. The row picks its sizes once and hands
 * them to its parts, while the amounts come from prixAffiche, so that name, price and options
 * agree on whether the line is given away. It also enters its view in the shared itemRefs map,
 * through which the list finds the row to scroll to.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { inkOfColor } from '../../ui/colors/tileColors';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { inkOnTint } from '../../ui/theme/inkOnTint';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { getSuiteColor } from '../courses/getSuiteColor';
import { OptionRows } from './OptionRows';
import { prixAffiche } from './prixAffiche';
import { rowStyles } from './rowStyles';

type Props = {
  /**
   * The memo compares it by reference, so a changed line must come as a new object for the row to
   * be drawn again.
   */
  item: CartItem;
  /**
   * Should keep its identity between renders; a new function each time would redraw all rows in
   * spite of the memo.
   */
  onActionPress: (item: CartItem) => void;
  /** Where the row tells its place, by the id of its line. */
  itemRefs: Map<string, View>;
  /** The letter of its VAT rate, on a ticket with several. */
  lettreTva: string | null;
  /** Tells its course. */
  hasCourses: boolean;
  /** The kitchen has been asked for its course. */
  isCalled: boolean;
  isSmallTablet: boolean;
};

/** One line of the open cart. */
export const TicketLineRow = memo(function TicketLineRow({
  item,
  onActionPress,
  itemRefs,
  lettreTva,
  hasCourses,
  isCalled,
  isSmallTablet,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  // A line without a level belongs to course 0, whose tag reads DIRECT; level 2 reads S2.
  const { article, quantity, niveauSuite = 0, commentaire } = item;
  // One of two sets made at load, so asking for it in each render creates no styles.
  const sizes = rowStyles(isSmallTablet);
  const couleur = getSuiteColor(niveauSuite);
  // Later styles win: with courses, the tint replaces the surface colour and the course colour
  // fills the transparent left border. A called line is dimmed as a whole.
  return (
    <View
      ref={(view) => {
        // A view tells of its end by null; a function returned here would never be called.
        if (view) itemRefs.set(item.itemId, view);
        else itemRefs.delete(item.itemId);
      }}
      style={[
        styles.row,
        sizes.row,
        { backgroundColor: colors.surface },
        hasCourses && { borderLeftColor: couleur, backgroundColor: tint(couleur) },
        isCalled && styles.called,
      ]}
    >
      <View style={styles.content}>
        <View style={styles.line}>
          {hasCourses ? (
            <Text
              color={inkOfColor(couleur, theme.isDarkMode)}
              style={[styles.tag, { backgroundColor: tint(couleur) }]}
            >
              {niveauSuite === 0 ? 'DIRECT' : `S${niveauSuite}`}
            </Text>
          ) : null}
          <Text style={sizes.quantity}>{formatQuantite(quantity)} x</Text>
          <View style={styles.name}>
            <Text numberOfLines={2} style={sizes.name}>
              {article.nom || article.libelle}
            </Text>
            <Discount item={item} sizes={sizes} />
          </View>
          <Price item={item} sizes={sizes} />
          {lettreTva ? <Text style={sizes.tva}>{lettreTva}</Text> : null}
        </View>
        <OptionRows
          options={article.sousArticles ?? []}
          quantity={quantity ?? 1}
          isOffered={prixAffiche(item).offert}
          sizes={sizes}
        />
        {commentaire ? (
          <View style={styles.note}>
            <Icon name="create-outline" size={sizes.iconSize} color={colors.warning} />
            <Text numberOfLines={2} color={colors.warning} style={[sizes.option, styles.noteText]}>
              {commentaire}
            </Text>
          </View>
        ) : null}
      </View>
      <Touchable
        aria-label={labelled(
          t('ticket.components.itemEditModal.title'),
          article.nom || article.libelle || '',
        )}
        onPress={() => onActionPress(item)}
        style={[styles.action, sizes.action]}
      >
        <View style={[styles.actionBadge, { backgroundColor: tint(colors.primary) }]}>
          <Icon name="ellipsis-vertical" size={16} color={inkOnTint(theme)} />
        </View>
      </Touchable>
    </View>
  );
});

type PartProps = { item: CartItem; sizes: ReturnType<typeof rowStyles> };

/**
 * Shows the struck price and the reduction under the name. A line given away shows nothing here,
 * since Price says it.
 */
function Discount({ item, sizes }: PartProps) {
  const { colors } = useTheme();
  const { avantRemise, offert } = prixAffiche(item);
  if (avantRemise === null || offert) return null;
  // The share of the price before the discount, in whole percent: 3.60 off 36.00 gives 10%. The
  // divisor can't be 0, because a discount that reaches the price before it makes the line a gift,
  // and that has returned above.
  const part = Math.round((item.remise / avantRemise) * 100);
  return (
    <View style={styles.discount}>
      <Text style={sizes.struck}>{formatMontant(avantRemise)}</Text>
      <Text color={colors.success} style={sizes.discount}>
        -{formatMontant(item.remise)} ({part}%)
      </Text>
    </View>
  );
}

/**
 * The amount leaves out priced options, which have rows of their own: three units at 12.00 with an
 * option of 2.00 each show 30.00 here, and 10.00 for one.
 */
function Price({ item, sizes }: PartProps) {
  const { colors } = useTheme();
  const { montant, unitaire, avantRemise, offert } = prixAffiche(item);
  // A gift shows its former price struck through instead of an amount of zero.
  if (offert) {
    return (
      <View style={styles.price}>
        <View style={styles.offered}>
          <Icon name="gift" size={sizes.iconSize} color={colors.success} />
          <Text color={colors.success} style={[sizes.amount, styles.bold]}>
            OFFERT
          </Text>
        </View>
        <Text style={sizes.struck}>{formatMontant(avantRemise)}</Text>
      </View>
    );
  }
  // The price of one unit appears only for quantities above 1; otherwise it would repeat the
  // amount or, for a shared unit, be missing from prixAffiche.
  return (
    <View style={styles.price}>
      <Text style={sizes.amount}>{formatMontant(montant)}</Text>
      {unitaire === null ? null : <Text style={sizes.unitPrice}>{formatMontant(unitaire)}</Text>}
    </View>
  );
}

/**
 * The left border keeps its width of 4 while transparent, so the text stays in place when courses
 * colour it. The action is 48 wide but its margins of -8 leave it 32 in the layout, the width of
 * its badge; its negative vertical margins in rowStyles undo the row's padding.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: corners.control,
    borderLeftWidth: 4,
    borderLeftColor: 'transparent',
  },
  called: { opacity: 0.55 },
  content: { flex: 1, minWidth: 0, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: 6 },
  tag: {
    paddingHorizontal: 4,
    borderRadius: 6,
    fontSize: 10,
    lineHeight: 18,
    fontWeight: '900',
    overflow: 'hidden',
  },
  name: { flex: 1, minWidth: 0 },
  discount: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 6 },
  price: { alignItems: 'flex-end' },
  offered: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  bold: { fontWeight: '700' },
  note: { flexDirection: 'row', gap: 5 },
  noteText: { flex: 1, fontWeight: '600' },
  /** Wider and higher than it looks: it takes the presses over the line's whole height. */
  action: {
    alignSelf: 'stretch',
    width: 48,
    marginHorizontal: -8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  actionBadge: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
});
