/*
 * Draws the bill for the guest: the sold lines in a scrolling list, then the total, the amount due
 * while there is one to highlight, and the amount paid once it is above zero. TicketView keeps no
 * state; the screen it is given decides what is drawn, and look hands colours, sizes and the
 * formatting of amounts down to each row. The choice of view in resolveDisplayView rests on the
 * same isDue, so the two agree on when the guest has to pay.
 */
import { memo, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { formatQuantite } from '../../data/formatQuantite';
import { useTranslation } from '../../i18n/useTranslation';
import type { DisplayedContent, DisplayedLine } from '../../platform/CustomerDisplay';
import { Text } from '../../ui/Text';
import { fonts } from '../../ui/theme/fonts';
import { AmountBlock } from './AmountBlock';
import type { GuestLook } from './GuestLook';
import { isDue } from './resolveDisplayView';

/** What is being sold, and what it costs. */
export function TicketView({ screen, look }: { screen: DisplayedContent; look: GuestLook }) {
  const { t } = useTranslation();
  const { couleurs, sizes, reduceMotion } = look;
  const list = useRef<ScrollView>(null);
  // With highlightAmountDue set and 12 due, the total is dimmed and the amount due gets its own
  // block; with 0 due, the total keeps its full strength and the block is gone.
  const isHighlighted = isDue(screen);
  // Runs when the content or the list itself changes its height, since either can push the last
  // line out of view. The ref is null until the list is mounted, hence the optional call.
  const showLast = () => list.current?.scrollToEnd({ animated: !reduceMotion });
  return (
    <View
      style={[
        styles.bill,
        {
          backgroundColor: couleurs.surface,
          borderRadius: sizes.gap,
          padding: sizes.gap,
          gap: sizes.gap / 2,
        },
      ]}
    >
      <ScrollView
        ref={list}
        showsVerticalScrollIndicator={false}
        onContentSizeChange={showLast}
        // What is due takes some of its room.
        onLayout={showLast}
        style={[{ marginTop: -sizes.gap / 2 }, fadingAbove(sizes.gap / 2)]}
        contentContainerStyle={{ gap: sizes.gap / 3, paddingTop: sizes.gap / 2 }}
      >
        {screen.items.map(({ libelle, quantity, total }, at) => (
          <Line
            // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place
            key={at}
            libelle={libelle}
            quantity={quantity}
            total={total}
            look={look}
          />
        ))}
      </ScrollView>
      <View style={[styles.rule, { backgroundColor: couleurs.texteSecondaire }]} />
      <AmountRow
        label={t('customerDisplay.total')}
        amount={screen.total}
        look={look}
        size="total"
        isDimmed={isHighlighted}
      />
      {isHighlighted ? (
        <AmountBlock label={t('customerDisplay.amountDue')} amount={screen.amountDue} look={look} />
      ) : null}
      {screen.amountPaid > 0 ? (
        <AmountRow label={t('customerDisplay.amountPaid')} amount={screen.amountPaid} look={look} />
      ) : null}
    </View>
  );
}

/** A long bill leaves no half line at its upper edge. */
const fadingAbove = (height: number): object => ({
  maskImage: `linear-gradient(transparent, black ${height}px)`,
});

/**
 * memo compares props shallowly, so a look object built anew at every render would have all lines
 * drawn again. The count is shown when its formatted text is above 1: "3" gives "3×", "1" gives
 * nothing.
 */
const Line = memo(function Line({ libelle, quantity, total, look }: DisplayedLine & { look: GuestLook }) {
  const { couleurs, sizes, montant } = look;
  const text = { fontSize: sizes.line, lineHeight: sizes.line * 1.3, color: couleurs.texte };
  return (
    <View style={[styles.line, { gap: sizes.line / 2 }]}>
      {Number(formatQuantite(quantity)) > 1 ? (
        <Text style={[text, { color: couleurs.texteSecondaire, fontFamily: fonts.kanit.medium }]}>
          {formatQuantite(quantity)}×
        </Text>
      ) : null}
      <Text numberOfLines={2} style={[text, styles.label]}>
        {libelle}
      </Text>
      <Text style={[text, { fontFamily: fonts.kanit.medium }]}>{montant(total)}</Text>
    </View>
  );
});

type Props = { label: string; amount: number; look: GuestLook; size?: 'total' | 'line'; isDimmed?: boolean };

/**
 * The size is both the key into look.sizes and the choice of font weight. The line height follows
 * from it: 50 gives 60.
 */
function AmountRow({ label, amount, look, size = 'line', isDimmed = false }: Props) {
  const { couleurs, sizes, montant } = look;
  return (
    <View style={[styles.row, isDimmed && styles.dimmed]}>
      <Text style={{ fontSize: sizes.line, color: couleurs.texteSecondaire }}>{label}</Text>
      <Text
        style={{
          fontSize: sizes[size],
          lineHeight: sizes[size] * 1.2,
          fontFamily: size === 'total' ? fonts.kanit.bold : fonts.kanit.medium,
          color: couleurs.texte,
        }}
      >
        {montant(amount)}
      </Text>
    </View>
  );
}

/**
 * minHeight 0 lets the bill become lower than its content, so that the list scrolls and the
 * amounts stay in view. The label's flex takes the free width, which puts the prices at the right
 * edge.
 */
const styles = StyleSheet.create({
  bill: { flex: 1, minHeight: 0 },
  rule: { height: 1, opacity: 0.3 },
  line: { flexDirection: 'row', alignItems: 'baseline' },
  label: { flex: 1 },
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
  dimmed: { opacity: 0.5 },
});
