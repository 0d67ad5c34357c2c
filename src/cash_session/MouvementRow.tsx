/*
 * Shows one cash movement as a row: its kind, an optional reason with the time, the amount, and
 * buttons to change or remove it. The row stores nothing and keeps no state; both buttons only
 * call back to the owner, which has to know which movement the row stands for. The colour of the
 * amount comes from the same sign table that the drawer calculation uses.
 */
import { StyleSheet, View } from 'react-native';
import type { FieldsOf } from '../data/copyFields';
import { formatTime } from '../data/dates/dateTexts';
import { formatMontant } from '../data/money/formatMontant';
import { useTranslation } from '../i18n/useTranslation';
import { IconButton } from '../ui/IconButton';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { SIGNE_MOUVEMENT } from './calculTiroir';
import { useTypeMouvement } from './useTypeMouvement';

type Props = {
  mouvement: FieldsOf<'MouvementCaisse'>;
  onModifier: () => void;
  onSupprimer: () => void;
};

/** One movement of the open session. */
export function MouvementRow({ mouvement, onModifier, onSupprimer }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const nommer = useTypeMouvement();
  const { type, codeDevise, montant, motif, date } = mouvement;
  const heure = formatTime(date);
  // The direction is the sign of the kind times the sign of the amount, since a correction carries
  // its own sign. A prelevement of 20 gives -20 and a correction of -5 gives -5, so both count as
  // out; zero doesn't.
  const isOut = (SIGNE_MOUVEMENT[type] ?? 1) * montant < 0;
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text variant="row" numberOfLines={1}>
          {nommer(type)}
        </Text>
        <Text variant="hint" numberOfLines={2} color={colors.textSecondary}>
          {motif ? `${motif} · ${heure}` : heure}
        </Text>
      </View>
      <Text variant="amount" color={isOut ? colors.error : colors.success}>
        {formatMontant(montant, { codeDevise })}
      </Text>
      <View style={styles.buttons}>
        <IconButton
          icon="pencil-outline"
          size={20}
          label={t('cashSession.gestion.modifier')}
          onPress={onModifier}
        />
        <IconButton
          icon="trash-outline"
          size={20}
          color={colors.error}
          label={t('cashSession.gestion.supprimer')}
          onPress={onSupprimer}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 56,
    paddingLeft: spacing.snug,
  },
  texts: { flex: 1, minWidth: 0 },
  buttons: { flexDirection: 'row' },
});
