/*
 * Closes a session in two steps: counting each controlled currency, then confirming the comparison
 * with what was expected. The value of resultats decides which step is shown: null asks for the
 * count, and comparer fills it. The comparison is for the operator's eyes; fermer hands over the
 * counts themselves, and fermerSession calculates again what gets stored. A difference in any
 * currency has to be explained in the comment before the closing can be confirmed.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../data/money/formatMontant';
import type { SessionCaisse } from '../data/records';
import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { Dialog } from '../ui/Dialog';
import { AnswerButtons } from '../ui/dialog_parts/AnswerButtons';
import { Text } from '../ui/Text';
import { TextField } from '../ui/TextField';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useChange } from '../ui/useChange';
import { CashSessionService } from './CashSessionService';
import { calculerEcart, calculerTheorique } from './calculTiroir';
import { SaisieMontantDevise } from './SaisieMontantDevise';
import { useMontants } from './useMontants';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** Also called when the closed session has already taken the calling screen away. */
  onFermee: (session: SessionCaisse) => void;
};

/**
 * One currency's figures as they were when comparer ran; they don't follow later changes of the
 * session.
 */
type Resultat = {
  readonly codeDevise: string;
  readonly theorique: number;
  readonly compte: number;
  readonly ecart: number;
};

/** Asks what lies in the drawer, shows how that fits what should, and closes the cash session. */
export function FermetureSessionModal({ visible, ...others }: Props) {
  // Hiding the dialog unmounts the form, so counts, results and comment are gone and the next
  // opening starts anew.
  return visible ? <OpenFermeture {...others} /> : null;
}

/**
 * Picks the same funds that fermerSession compares with a count. It's a function so that each call
 * reads the session as it is then; without an open session the list is empty.
 */
const fondsControles = () =>
  CashSessionService.getSessionOuverte()?.fonds.filter(({ controle }) => controle) ?? [];

function OpenFermeture({ onClose, onFermee }: Omit<Props, 'visible'>) {
  const { t } = useTranslation();
  // Fixed on the first render, so the entry fields and the dialog's width stay the same even when
  // the open session changes or ends underneath.
  const [devises] = useState(() => fondsControles().map(({ codeDevise }) => codeDevise));
  const { comptages, estSaisi, sontPayables, saisir } = useMontants(devises);
  const [resultats, setResultats] = useState<readonly Resultat[] | null>(null);
  const [commentaire, setCommentaire] = useState('');
  const { change, isRunning } = useChange();

  function comparer(): void {
    const mouvements = CashSessionService.getSessionOuverte()?.mouvements;
    // Without an open session there is nothing to compare with, and the dialog stays at the count.
    if (!mouvements) return;
    setResultats(
      fondsControles().map((fond) => {
        const { codeDevise } = fond;
        const theorique = calculerTheorique(fond, mouvements);
        // A currency without an entered amount is compared as 0, so the whole expected amount
        // takes part in the difference.
        const compte = comptages[codeDevise]?.montant ?? 0;
        return { codeDevise, theorique, compte, ecart: calculerEcart(theorique, compte, codeDevise) };
      }),
    );
  }

  function fermer(): void {
    // Carries the closed session from the action to onDone. It has a value only once fermerSession
    // has succeeded, so nothing that also runs after a failure can read it.
    let fermee: SessionCaisse;
    void change(
      async () => {
        fermee = await CashSessionService.fermerSession({
          comptages,
          commentaire: commentaire.trim() || null,
          caissier: AuthService.getCurrentUser()?.nom ?? null,
        });
      },
      {
        onDone: () => onFermee(fermee),
        failure: t('cashSession.fermeture.erreur'),
        log: 'Fermeture de la session de caisse impossible:',
      },
    );
  }

  // One currency fits a narrow dialog; from two on, the wider one has room for entries side by
  // side. Both steps use the same width.
  const width = devises.length > 1 ? 900 : 480;
  // Each step is a dialog of its own: the second tap of a double tap can't confirm what nobody has seen.
  if (!resultats) {
    // closeOnRequest goes off once something is entered, so that a close request doesn't drop the
    // count; the cancel button still does. Confirming waits for sontPayables and leads to the
    // comparison, not yet to the closing.
    return (
      <Dialog
        key="comptage"
        visible
        title={t('cashSession.fermeture.titreComptage')}
        width={width}
        closeOnBackdrop={false}
        closeOnRequest={!estSaisi}
        onClose={onClose}
        actions={
          <AnswerButtons
            cancel={t('cashSession.fermeture.annuler')}
            onCancel={onClose}
            confirm={t('cashSession.fermeture.validerComptage')}
            disabled={!sontPayables}
            onConfirm={comparer}
          />
        }
      >
        <View style={styles.entries}>
          {devises.map((code) => (
            <SaisieMontantDevise key={code} {...saisir(code)} contexte="fermeture" />
          ))}
        </View>
      </Dialog>
    );
  }

  // Going back clears just the comparison. The counts and the comment live in this component,
  // above both steps, so they are still there for a correction.
  const recompter = () => setResultats(null);
  // Currencies aren't set off against each other: 5 too much in one and 5 too little in another is
  // still a difference.
  const isOff = resultats.some(({ ecart }) => ecart !== 0);
  // Blanks alone explain nothing. The same trim is applied in fermer, so a comment that passes
  // here isn't stored as null.
  const isExplained = !isOff || commentaire.trim() !== '';
  const obligatoire = isOff ? t('cashSession.fermeture.commentaireObligatoire') : undefined;
  // While the closing runs, the dialog gets no onClose, so a close request can't lead back to the
  // count in the middle of it.
  return (
    <Dialog
      key="resultat"
      visible
      title={t('cashSession.fermeture.titreResultat')}
      width={width}
      closeOnBackdrop={false}
      onClose={isRunning ? undefined : recompter}
      actions={
        <AnswerButtons
          cancel={t('cashSession.fermeture.annuler')}
          onCancel={recompter}
          confirm={t('cashSession.fermeture.confirmerFermeture')}
          variant="danger"
          disabled={!isExplained}
          running={isRunning && t('cashSession.fermeture.fermetureEnCours')}
          onConfirm={fermer}
        />
      }
    >
      <View style={styles.results}>
        <View style={styles.entries}>
          {resultats.map((resultat) => (
            <Comparaison key={resultat.codeDevise} {...resultat} />
          ))}
        </View>
        <TextField
          multiline
          label={t('cashSession.fermeture.commentaire')}
          placeholder={t('cashSession.fermeture.commentairePlaceholder')}
          error={isExplained ? undefined : obligatoire}
          // Stays there, so that nothing moves while somebody types.
          hint={obligatoire}
          aria-required={isOff}
          value={commentaire}
          onChangeText={setCommentaire}
          spellCheck={false}
        />
      </View>
    </Dialog>
  );
}

function Comparaison({ codeDevise, theorique, compte, ecart }: Resultat) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The name is limited to three values because it completes a translation key. A colour also
  // switches the amount to the 'total' variant, so the difference stands out from the two lines
  // above it.
  const ligne = (nom: 'theorique' | 'compte' | 'ecart', montant: number, color?: string) => (
    <View style={styles.line}>
      <Text variant="row">{t(`cashSession.fermeture.${nom}`)}</Text>
      <Text variant={color ? 'total' : 'amount'} color={color}>
        {formatMontant(montant, { codeDevise })}
      </Text>
    </View>
  );
  return (
    <View style={[styles.card, { backgroundColor: colors.surfaceVariant }]}>
      <Text role="heading" variant="title">
        {codeDevise}
      </Text>
      {ligne('theorique', theorique)}
      {ligne('compte', compte)}
      {ligne('ecart', ecart, ecart === 0 ? colors.success : colors.error)}
    </View>
  );
}

/**
 * Cards start at a width of 300 and grow to fill the row; those that don't fit wrap to the next
 * one.
 */
const styles = StyleSheet.create({
  entries: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: spacing.lg,
    rowGap: spacing.md,
  },
  results: { gap: spacing.md },
  card: {
    flexGrow: 1,
    flexBasis: 300,
    gap: spacing.xs,
    padding: spacing.md,
    borderRadius: corners.card,
  },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.snug },
});
