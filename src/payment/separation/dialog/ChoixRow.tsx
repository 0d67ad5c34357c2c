/*
 * Draws one row of the split-bill dialog: the count or guest, the name with its options, and the
 * amount. The same content serves two uses: a row that can be tapped to choose it, with a button
 * for dividing it where the caller allows that, and a plain row that lists what was chosen.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../i18n/useTranslation';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { selectedLook } from '../../../ui/theme/selectedLook';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import type { Choix } from './Choix';

type Props = {
  choix: Pick<Choix, 'nombre' | 'nom' | 'options' | 'total'>;
  selected?: boolean;
  /** Without it the row only shows what was chosen. */
  onPress?: () => void;
  onDivide?: (() => void) | undefined;
};

export function ChoixRow({ choix, selected = false, onPress, onDivide }: Props) {
  const theme = useTheme();
  const { t } = useTranslation();
  // These colours go to the number in every row, chosen or not; what marks a chosen row is the
  // dimmed content and the check mark.
  const { backgroundColor, ink } = selectedLook(theme);
  const { nombre, nom, options, total } = choix;
  const content = (
    <>
      <View style={[styles.number, { backgroundColor }]}>
        <Text variant="row" color={ink}>
          {nombre}
        </Text>
      </View>
      <View style={styles.grows}>
        <Text variant="row" numberOfLines={2}>
          {nom}
        </Text>
        {options ? (
          <Text variant="hint" color={theme.colors.textSecondary} numberOfLines={1}>
            {options}
          </Text>
        ) : null}
      </View>
      <Text variant="amount">{total.toFixed(2)}</Text>
    </>
  );
  // Such a row ignores `selected` and `onDivide` too: it has no check mark and no divide button.
  if (!onPress) return <View style={styles.choice}>{content}</View>;
  // The divide button stands beside the touchable and not inside it, so that pressing it doesn't
  // also choose the row.
  return (
    <View style={styles.row}>
      <Touchable aria-pressed={selected} onPress={onPress} style={[styles.grows, styles.choice]}>
        <View style={[styles.grows, styles.content, selected && styles.taken]}>{content}</View>
        {selected ? <Icon name="checkmark-circle" size={24} color={ink} /> : null}
      </Touchable>
      {onDivide ? (
        <IconButton icon="cut-outline" label={t('modals.separationNote.divide.title')} onPress={onDivide} />
      ) : null}
    </View>
  );
}

/**
 * `minWidth: 0` lets a long name shrink and be cut off instead of pushing the amount out of the
 * row. The opacity is on the content alone, so the check mark beside it keeps its full colour.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  grows: { flex: 1, minWidth: 0 },
  content: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 52,
    paddingHorizontal: spacing.snug,
  },
  taken: { opacity: 0.5 },
  number: {
    minWidth: 36,
    alignItems: 'center',
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: corners.control,
  },
});
