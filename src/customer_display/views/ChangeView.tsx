/*
 * Draws the screen after a payment: a check mark, then the change or a word of thanks, then the
 * total and the amount paid. The figures come ready from the displayed content and nothing is
 * computed here. The change uses the same accent block as other featured amounts, so it is the
 * largest thing the guest sees.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import type { DisplayedContent } from '../../platform/CustomerDisplay';
import { getTextColor } from '../../ui/colors/tileColors';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { fonts } from '../../ui/theme/fonts';
import { AmountBlock } from './AmountBlock';
import type { GuestLook } from './GuestLook';

/** It is paid: what the guest gets back, or thanks. */
export function ChangeView({ screen, look }: { screen: DisplayedContent; look: GuestLook }) {
  const { t } = useTranslation();
  // `montant` already carries the currency, so the amounts below need no symbol of their own.
  const { couleurs, sizes, montant } = look;
  const { badge, gap } = sizes;
  // The badge is a circle because its radius is half its side; a badge of 100 holds a mark of 62.
  // Change above zero gets the block: 20 paid on 18 shows 2, while 18 on 18 shows the thanks. `as
  // const` keeps the two names literal, so that they form known translation keys.
  return (
    <View style={[styles.view, { gap: gap * 1.25 }]}>
      <View
        style={[
          styles.badge,
          { width: badge, height: badge, borderRadius: badge / 2, backgroundColor: couleurs.succes },
        ]}
      >
        <Icon name="checkmark" size={Math.round(badge * 0.62)} color={getTextColor(couleurs.succes)} />
      </View>
      {screen.change > 0 ? (
        <View style={styles.wide}>
          <AmountBlock label={t('customerDisplay.change')} amount={screen.change} look={look} />
        </View>
      ) : (
        <Text
          style={{
            fontSize: sizes.welcome,
            lineHeight: sizes.welcome * 1.2,
            fontFamily: fonts.kanit.semiBold,
            color: couleurs.texte,
          }}
        >
          {t('customerDisplay.thanks')}
        </Text>
      )}
      <View style={[styles.amounts, { gap: gap * 2 }]}>
        {(
          [
            ['total', screen.total],
            ['amountPaid', screen.amountPaid],
          ] as const
        ).map(([name, amount]) => (
          <View key={name} style={styles.amount}>
            <Text style={{ fontSize: sizes.label, color: couleurs.texteSecondaire }}>
              {t(`customerDisplay.${name}`)}
            </Text>
            <Text style={{ fontSize: sizes.line, fontFamily: fonts.kanit.medium, color: couleurs.texte }}>
              {montant(amount)}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The view centres its children, which shrinks them to their content. `wide` stretches the change
 * block back to the full width, for which its type size is worked out.
 */
const styles = StyleSheet.create({
  view: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  badge: { alignItems: 'center', justifyContent: 'center' },
  wide: { alignSelf: 'stretch' },
  amounts: { flexDirection: 'row' },
  amount: { alignItems: 'center' },
});
