import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import type { EtatTable } from './EtatTable';
import type { Rectangle } from './placerElements';

type Props = {
  codeTable: string | null;
  rectangle: Rectangle;
  etat: EtatTable | undefined;
  lock: string | undefined;
  ink: string;
  /** The opacity of what is less important than who holds the table. */
  lockedOpacity: number;
};

/** What stays free above and below together. */
const EDGE = 8;

/** What a table of the plan tells, as large as it has room for. */
export function TableTexts({ codeTable, rectangle, etat, lock, ink, lockedOpacity }: Props) {
  const { t } = useTranslation();
  const { largeur, hauteur } = rectangle;
  const isLocked = lock !== undefined;
  const codeSize = Math.max(10, 0.28 * hauteur);
  const codeHeight = Math.max(12, 1.05 * codeSize);
  const fontSize = Math.min(14, Math.max(10, Math.floor(0.16 * hauteur)));
  const line = [styles.line, { fontSize, lineHeight: fontSize + 2 }];
  const hasRoomForAll = hauteur > codeHeight + 4 * (fontSize + 2) + EDGE;
  return (
    <>
      <View style={[styles.order, isLocked && { opacity: lockedOpacity }]}>
        <Text
          numberOfLines={1}
          color={ink}
          style={[styles.code, { fontSize: codeSize, lineHeight: codeHeight }]}
        >
          {codeTable}
        </Text>
        {etat?.occupee && (!isLocked || hasRoomForAll) ? (
          <>
            <Text numberOfLines={1} color={ink} style={line}>
              {fittingAmount(etat.montant, largeur / fontSize)}
            </Text>
            <Text numberOfLines={1} color={ink} style={line}>
              {etat.depuisMinutes} min
            </Text>
          </>
        ) : null}
      </View>
      {isLocked ? (
        <Text numberOfLines={2} style={[line, styles.lock]}>
          {t('floorPlan.table.lockedBy', { device: lock })}
        </Text>
      ) : null}
    </>
  );
}

/** An amount that is cut off would read as another one: where it is narrow, the currency stays away. */
function fittingAmount(montant: number, widthInFontSizes: number): string {
  const amount = formatMontant(montant);
  return 0.6 * amount.length < widthInFontSizes ? amount : montant.toFixed(2);
}

const styles = StyleSheet.create({
  order: { alignItems: 'center', maxWidth: '100%' },
  code: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  line: { opacity: 0.9, maxWidth: '100%' },
  lock: { textAlign: 'center' },
});
