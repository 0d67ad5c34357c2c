/*
 * Lets an operator enter how many of each note and coin there are and turns that into an amount.
 * One denomination is selected at a time; what the keypad types is kept as text in quantite and
 * written at once into comptage, from which the total follows on each render. All of this is local
 * state that starts from detailInitial. The caller gets the result through onValider alone, so
 * leaving by onClose drops the changes.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../data/money/formatMontant';
import { useTranslation } from '../i18n/useTranslation';
import { Button } from '../ui/Button';
import { Dialog } from '../ui/Dialog';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { selectedLook } from '../ui/theme/selectedLook';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';
import { type ComptageCoupures, getCoupures, totalDepuisCoupures } from './coupures';
import { NumericKeypad } from './NumericKeypad';

type Props = {
  visible: boolean;
  codeDevise: string;
  /**
   * Read when the dialog opens, as the starting count; null starts with nothing counted.
   */
  detailInitial: ComptageCoupures | null;
  onClose: () => void;
  /** Gets what there is some of, and what it makes. */
  onValider: (comptage: ComptageCoupures, total: number) => void;
};

/** Counts the notes and coins of one currency. */
export function ComptageCoupuresModal({ visible, ...others }: Props) {
  // A currency for which getCoupures gives nothing shows no dialog, even when visible is true.
  // OpenComptage relies on this check when it reads the two lists.
  if (!visible || !getCoupures(others.codeDevise)) return null;
  // State takes its starting value only on mounting, so the key has to change when the initial
  // detail does. As it is the JSON text, a new object with the same content keeps the key, and a
  // re-render of the caller doesn't reset a count in progress.
  return <OpenComptage key={JSON.stringify(others.detailInitial)} {...others} />;
}

function OpenComptage({ codeDevise, detailInitial, onClose, onValider }: Omit<Props, 'visible'>) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const { isTablet } = useWindow();
  // A copy, so the caller's object stays untouched. Spreading null gives an empty object.
  const [comptage, setComptage] = useState<ComptageCoupures>({ ...detailInitial });
  // Null until a denomination is tapped; until then type ignores the keypad.
  const [choisie, setChoisie] = useState<number | null>(null);
  // Kept as text beside the number in comptage, so that a cleared entry can be empty instead of
  // showing 0.
  const [quantite, setQuantite] = useState('');
  // Taken over the whole count, zeros included, as they add nothing. On confirming, the zeros are
  // filtered out while this total goes along unchanged: { 10: 3, 5: 0 } is handed over as { 10: 3
  // }.
  const total = totalDepuisCoupures(comptage, codeDevise);
  const ecrire = (coupure: number) => formatMontant(coupure, { codeDevise });

  // Each key press replaces the selected denomination's number. With '12' the count is 12, a
  // backspace makes it 1, and another leaves '', which Number turns into 0.
  function type(next: string): void {
    if (choisie === null) return;
    setQuantite(next);
    setComptage({ ...comptage, [choisie]: Number(next) });
  }

  // The ink is a text colour and goes to the two texts of a row; the rest is style for the row
  // itself.
  const { ink, ...selected } = selectedLook(theme);
  // Called once for the notes and once for the coins. Both lists share choisie, so a tap in one
  // column ends the selection in the other.
  const colonne = (titre: string, coupures: readonly number[]) => (
    <View style={styles.column}>
      <Text role="heading" variant="hint" color={colors.textSecondary}>
        {titre}
      </Text>
      {coupures.map((coupure) => {
        const isSelected = coupure === choisie;
        // Zero and missing both become null, which shows as '-' and starts the keypad empty.
        const nombre = comptage[coupure] || null;
        return (
          <Touchable
            key={coupure}
            aria-pressed={isSelected}
            hitSlop={{ top: 2, bottom: 2 }}
            onPress={() => {
              // The text must change together with the selection. Otherwise the next key would
              // extend the previous denomination's number and write it to this one: after '12' on
              // one row, a 3 on the next would count 123 there. Selecting alone leaves the count
              // as it was.
              setChoisie(coupure);
              setQuantite(nombre ? String(nombre) : '');
            }}
            style={[
              styles.coupure,
              isSelected ? selected : { backgroundColor: colors.surfaceVariant, borderColor: 'transparent' },
            ]}
          >
            <Text variant="row" numberOfLines={1} color={isSelected ? ink : colors.text} style={styles.grows}>
              {ecrire(coupure)}
            </Text>
            <Text
              variant="amount"
              numberOfLines={1}
              color={isSelected ? ink : nombre ? colors.text : colors.textTertiary}
            >
              {nombre ?? '-'}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );

  // The assertion holds because ComptageCoupuresModal doesn't render this component for a currency
  // without lists.
  const { billets, pieces } = getCoupures(codeDevise)!;
  return (
    <Dialog
      visible
      title={t('cashSession.comptageCoupures.title')}
      width={900}
      onClose={onClose}
      // A tap beside the dialog must not throw a count away.
      closeOnBackdrop={false}
      actions={
        <>
          <View style={styles.total}>
            <Text variant="hint" color={colors.textSecondary}>
              {t('cashSession.comptageCoupures.totalCompte')}
            </Text>
            <Text role="status" variant="total">
              {formatMontant(total, { codeDevise })}
            </Text>
          </View>
          <Button
            size="lg"
            variant="surface"
            title={t('cashSession.comptageCoupures.annuler')}
            onPress={onClose}
          />
          <Button
            size="lg"
            title={t('cashSession.comptageCoupures.valider')}
            onPress={() =>
              onValider(
                Object.fromEntries(Object.entries(comptage).filter(([, nombre]) => nombre > 0)),
                total,
              )
            }
          />
        </>
      }
    >
      <View style={[styles.columns, !isTablet && styles.wrapped]}>
        {colonne(t('cashSession.comptageCoupures.billets'), billets)}
        {colonne(t('cashSession.comptageCoupures.pieces'), pieces)}
        <View style={[styles.keypad, !isTablet && styles.keypadBelow]}>
          <Text role="heading" variant="row">
            {choisie === null
              ? t('cashSession.comptageCoupures.quantite')
              : t('cashSession.comptageCoupures.quantiteHeader', { montant: ecrire(choisie) })}
          </Text>
          <Text variant="hint" color={colors.textSecondary}>
            {t('cashSession.comptageCoupures.aide')}
          </Text>
          <NumericKeypad
            value={quantite}
            onChangeValeur={type}
            onClear={() => type('')}
            onBackspace={() => type(quantite.slice(0, -1))}
            placeholder="0"
          />
        </View>
      </View>
    </Dialog>
  );
}

/**
 * When the screen isn't a tablet the row may wrap, and the keypad's full-width basis puts it on a
 * line of its own under the two columns.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: spacing.md },
  wrapped: { flexWrap: 'wrap' },
  column: { flex: 1, minWidth: 140, gap: spacing.xs },
  coupure: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 42,
    paddingHorizontal: spacing.snug,
    borderWidth: 1,
    borderRadius: corners.control,
  },
  grows: { flex: 1 },
  keypad: { flex: 1.4, gap: spacing.xs },
  keypadBelow: { flexBasis: '100%' },
  total: { flex: 1, minWidth: 140 },
});
