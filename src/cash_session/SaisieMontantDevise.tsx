/*
 * Edits the amount of one currency, either key by key or from a count of notes and coins. The
 * owner holds both the text and the count behind it; only whether the counting dialog is open is
 * kept here. Both ways end in onChangeValeur, and the number shown and checked is derived from
 * that text on each render. The two callbacks must keep text and count in step: a count is handed
 * on only with its own total.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../data/money/formatMontant';
import { montantEnNombre } from '../data/money/roundToStep';
import { useTranslation } from '../i18n/useTranslation';
import { Button } from '../ui/Button';
import { AfficheurSaisie } from '../ui/keypad/AfficheurSaisie';
import { RANGEES_DECIMAL } from '../ui/keypad/touches';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { ComptageCoupuresModal } from './ComptageCoupuresModal';
import { type ComptageCoupures, getCoupures } from './coupures';
import { NumericKeypad } from './NumericKeypad';
import { PasInvalide } from './PasInvalide';

type Props = {
  codeDevise: string;
  /** As typed. */
  valeur: string;
  onChangeValeur: (valeur: string) => void;
  /** The count that the amount comes from; null for an amount that was typed. */
  detail: ComptageCoupures | null;
  onChangeDetail: (detail: ComptageCoupures | null) => void;
  contexte?: 'ouverture' | 'fermeture';
};

/** Takes the cash of one currency: typed, or counted by notes and coins. */
export function SaisieMontantDevise({
  codeDevise,
  valeur,
  onChangeValeur,
  detail,
  onChangeDetail,
  contexte = 'ouverture',
}: Props) {
  const { t } = useTranslation();
  const [isCounting, setIsCounting] = useState(false);
  // Never stored, so it can't drift from the text. The display shows it formatted, while the
  // keypad goes on working with the raw text.
  const montant = montantEnNombre(valeur);
  const label = contexte === 'fermeture' ? 'labelComptage' : 'labelFond';

  // Any key, also clear and backspace, makes the amount a typed one. The count no longer explains
  // it then and is dropped: after a count of 150, a backspace leaves "15" and a null detail.
  function type(next: string): void {
    onChangeValeur(next);
    if (detail) onChangeDetail(null);
  }

  // The counting button appears only for a currency whose notes and coins are known; getCoupures
  // gives null for others, such as USD, and the amount can then only be typed.
  return (
    <View style={styles.entry}>
      <View style={styles.heading}>
        <Text role="heading" variant="row" style={styles.label}>
          {t(`cashSession.saisieMontant.${label}`, { code: codeDevise })}
        </Text>
        {getCoupures(codeDevise) ? (
          <Button
            variant="ghost"
            size="sm"
            icon="grid-outline"
            title={t('cashSession.saisieMontant.compterEnDetail')}
            onPress={() => setIsCounting(true)}
          />
        ) : null}
      </View>
      <AfficheurSaisie texte={formatMontant(montant, { codeDevise })} attenue={!valeur} />
      <PasInvalide montant={montant} codeDevise={codeDevise} />
      <NumericKeypad
        value={valeur}
        onChangeValeur={type}
        onClear={() => type('')}
        onBackspace={() => type(valeur.slice(0, -1))}
        placeholder="0"
        showInput={false}
        rangees={RANGEES_DECIMAL}
      />
      <ComptageCoupuresModal
        visible={isCounting}
        codeDevise={codeDevise}
        detailInitial={detail}
        onClose={() => setIsCounting(false)}
        onValider={(comptage, total) => {
          // This goes straight to the owner and not through type, which treats a new text as typed
          // and would discard a count. The total becomes text so that the keypad can carry on from
          // it.
          onChangeValeur(String(total));
          onChangeDetail(comptage);
          setIsCounting(false);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  entry: { flexGrow: 1, flexShrink: 1, flexBasis: 300, maxWidth: 480, gap: spacing.xs },
  heading: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 36 },
  label: { flex: 1 },
});
