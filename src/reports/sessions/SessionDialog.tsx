/*
 * Shows one closed session in a dialog: who opened and closed it and when, a card per currency,
 * the movements and the closing comment. What is drawn comes from the plain copy that
 * `useSessionFermee` gives, whereas printing again looks the stored session up by its id. `run`
 * surrounds the printing, and its `isRunning` turns the button to loading meanwhile.
 */
import { StyleSheet, View } from 'react-native';
import { CashSessionPrintService } from '../../cash_session/CashSessionPrintService';
import { useTypeMouvement } from '../../cash_session/useTypeMouvement';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatMontant } from '../../data/money/formatMontant';
import { RealmService } from '../../data/RealmService';
import { useTranslation } from '../../i18n/useTranslation';
import { whyNotPrinted } from '../../printing/whyNotPrinted';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { ReportCard } from '../kit/ReportCard';
import { type SessionFermee, useSessionFermee } from './useSessionFermee';

/**
 * The caller decides whether the dialog is there: it is drawn as visible as long as it is mounted,
 * so `onClose` has to take it away.
 */
type Props = { id: string; onClose: () => void };

/** A closed cash session by currency, with its movements; its summary can be printed again. */
export function SessionDialog({ id, onClose }: Props) {
  const { t } = useTranslation();
  const session = useSessionFermee(id);
  const { showSuccess, showError } = useToast();
  const { isRunning, run } = useOneAtATime();
  const { colors } = useTheme();
  const nommer = useTypeMouvement();
  // Stands in for either cashier's name when it is missing or empty.
  const inconnu = t('cashSession.gestion.caissierInconnu');

  async function reprint(): Promise<void> {
    // Looked up when the button is pressed, not when the dialog is drawn: the print service is
    // given the stored object, not the copy on the screen.
    const stored = RealmService.getReadable().find('SessionCaisse', id);
    // The answer decides between the two toasts, so it has to be awaited; a promise by itself
    // would count as true and report success each time.
    if (await CashSessionPrintService.imprimerSession(stored))
      showSuccess(t('cashSession.historique.reimpressionSucces'));
    else showError(whyNotPrinted(t('cashSession.historique.reimpressionErreur')));
  }

  // Has to stay below the hooks, since React needs the same hooks in the same order at each
  // drawing. The dialog then shows nothing, but `onClose` isn't called, so the caller still holds
  // the id.
  if (!session) return null;
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('cashSession.historique.detailTitre')}
      width={620}
      actions={
        <Button
          title={t('cashSession.historique.reimprimer')}
          loading={isRunning}
          onPress={() => run(reprint)}
          style={styles.reprint}
        />
      }
    >
      <View style={styles.detail}>
        <View>
          <Text>
            {t('cashSession.historique.ouverture', { date: formatDateTime(session.dateOuverture) })}
          </Text>
          <Text>
            {t('cashSession.historique.fermeture', { date: formatDateTime(session.dateFermeture) })}
          </Text>
          <Text>
            {t('cashSession.historique.caissierOuverture', { nom: session.caissierOuverture || inconnu })}
          </Text>
          <Text>
            {t('cashSession.historique.caissierFermeture', { nom: session.caissierFermeture || inconnu })}
          </Text>
        </View>

        <Text role="heading" variant="title">
          {t('cashSession.historique.parDevise')}
        </Text>
        {session.fonds.map((fond) => (
          <Fond key={fond.id} fond={fond} />
        ))}

        <Text role="heading" variant="title">
          {t('cashSession.historique.mouvements')}
        </Text>
        {session.mouvements.length === 0 ? (
          <Text color={colors.textSecondary}>{t('cashSession.historique.aucunMouvement')}</Text>
        ) : null}
        {session.mouvements.map(({ id, type, montant, codeDevise }) => (
          <View key={id} style={styles.mouvement}>
            <Text>{nommer(type)}</Text>
            <Text variant="row">{formatMontant(montant, { codeDevise })}</Text>
          </View>
        ))}

        {session.commentaireFermeture ? (
          <View>
            <Text role="heading" variant="title">
              {t('cashSession.historique.commentaire')}
            </Text>
            <Text>{session.commentaireFermeture}</Text>
          </View>
        ) : null}
      </View>
    </Dialog>
  );
}

/**
 * The card of one currency. The opening amount and the sales are always there; the counted amount
 * and the difference appear only if `controle` is set.
 */
function Fond({ fond }: { fond: SessionFermee['fonds'][number] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // `theorique` is compared with null further down because 0 is a valid amount and must keep its
  // line. `ecart` is tested for truth instead: 0 is drawn in the success colour, -2 and 2 alike in
  // the error colour.
  const { codeDevise, controle, theorique, ecart } = fond;
  // Gives the parameters for `t`, not a text: the translations take the amount under the name
  // `montant`, already formatted in the currency of this fund.
  const montant = (amount: number | null) => ({ montant: formatMontant(amount, { codeDevise }) });
  return (
    <ReportCard variant="secondary">
      <Text variant="row">{codeDevise}</Text>
      <Text>{t('cashSession.gestion.fondInitial', montant(fond.montantOuverture))}</Text>
      <Text>{t('cashSession.gestion.cumulVentes', montant(fond.cumulVentes))}</Text>
      {theorique !== null ? <Text>{t('cashSession.historique.theorique', montant(theorique))}</Text> : null}
      {controle ? (
        <>
          <Text>{t('cashSession.historique.compte', montant(fond.montantCompte))}</Text>
          <Text color={ecart ? colors.error : colors.success}>
            {t('cashSession.historique.ecart', montant(ecart))}
          </Text>
        </>
      ) : null}
    </ReportCard>
  );
}

/**
 * `space-between` pushes the kind of a movement to one edge and its amount to the other.
 */
const styles = StyleSheet.create({
  detail: { gap: spacing.snug },
  reprint: { flex: 1 },
  mouvement: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.md },
});
