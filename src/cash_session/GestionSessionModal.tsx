/*
 * Shows the open session with its funds and movements, and is where they are changed from. A
 * single value, ouvert, says which dialog stands over this one, so two of them can't be open
 * together; buttons and rows set it and hide clears it. Recording, editing and closing happen in
 * those dialogs, while a confirmed deletion is sent to CashSessionService from here. After a
 * closing, the closed session is handed to the printing and this dialog closes as well.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { formatTime } from '../data/dates/dateTexts';
import { formatMontant } from '../data/money/formatMontant';
import { useRemembered } from '../data/useRemembered';
import { useTranslation } from '../i18n/useTranslation';
import { useOpenDrawer } from '../printing/useOpenDrawer';
import { Button } from '../ui/Button';
import { ConfirmationDialog } from '../ui/ConfirmationDialog';
import { Dialog } from '../ui/Dialog';
import { ModalSection } from '../ui/dialog_parts/ModalSection';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useChange } from '../ui/useChange';
import { useWindow } from '../ui/useWindow';
import { aDesEspecesNonComptees } from './aDesEspecesNonComptees';
import { CashSessionPrintService } from './CashSessionPrintService';
import { CashSessionService } from './CashSessionService';
import { ecrireDuree } from './ecrireDuree';
import { FermetureSessionModal } from './FermetureSessionModal';
import { MouvementCaisseModal } from './MouvementCaisseModal';
import { MouvementRow } from './MouvementRow';
import { netsParDevise } from './netsParDevise';
import { sessionEnCours } from './sessionEnCours';
import type { TypeMouvement } from './useTypeMouvement';

type Props = { visible: boolean; onClose: () => void };

/**
 * The order matters, as MouvementCaisseModal proposes the first type. With just one type, as for
 * 'entrant', it shows no choice of type. A correction is offered under 'sortant' although it can
 * have either sign.
 */
const NOUVEAUX: Readonly<Record<'entrant' | 'sortant', readonly TypeMouvement[]>> = {
  entrant: ['apport'],
  sortant: ['prelevement', 'depense', 'correction'],
};

/** What stands over the session's own dialog. */
type Ouvert =
  | { readonly quoi: 'entrant' | 'sortant' | 'fermeture' }
  | { readonly quoi: 'modifier' | 'supprimer'; readonly id: string };

/** Runs the open cash session: what went in and out, the drawer, and the closing at night. */
export function GestionSessionModal({ visible, onClose }: Props) {
  // Mounted only while visible, so no inner dialog is left open from the time before.
  return visible ? <OpenGestion onClose={onClose} /> : null;
}

function OpenGestion({ onClose }: Pick<Props, 'onClose'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The threshold equals the width the dialog then takes. At 899 it is 620 wide, with everything
  // in one column.
  const isSideBySide = useWindow().width >= 900;
  const { showError, showSuccess } = useToast();
  const { change } = useChange();
  const openDrawer = useOpenDrawer();
  const session = useRemembered(sessionEnCours);
  // For an edit or a deletion this holds the id, not the record, so the movement is looked up in
  // the session as it is at that render.
  const [ouvert, setOuvert] = useState<Ouvert | null>(null);
  // Stands below the hooks, since React needs them called in the same order on each render. When
  // the session ends, this also removes the dialogs inside, the closing one among them.
  if (!session) return null;

  const hide = () => setOuvert(null);
  // Decides which inner dialog is visible. MouvementCaisseModal serves three cases: 'entrant' and
  // 'sortant' give it types from NOUVEAUX and no record, 'modifier' gives it the record and no
  // types.
  const quoi = ouvert?.quoi;
  // False when no edit is open, and undefined when the movement has left the session. Both keep
  // the edit dialog hidden, and both are passed on as null.
  const modifie = ouvert?.quoi === 'modifier' && session.mouvements.find(({ id }) => id === ouvert.id);
  // Newest first: a movement of 14:00 stands above one of 09:00. toSorted returns a new array, so
  // the session's own list keeps its order, which sort would change in place.
  const mouvements = session.mouvements.toSorted((a, b) => b.date.getTime() - a.date.getTime());

  // The message of success comes from onDone, so it isn't shown when the deletion fails or is
  // refused because the movement isn't in the open session.
  const supprimer = (id: string) =>
    change(() => CashSessionService.supprimerMouvement(id), {
      onDone: () => showSuccess(t('cashSession.gestion.mouvementSupprime')),
      failure: t('cashSession.gestion.suppressionErreur'),
      log: 'Suppression du mouvement de caisse impossible:',
    });

  // Checked at the tap, before anybody starts counting. Neither FermetureSessionModal nor
  // fermerSession repeats this check, so the rule rests on closing being started through here.
  function fermer(): void {
    if (aDesEspecesNonComptees()) showError(t('cashSession.refus.commandeEnCours'));
    else setOuvert({ quoi: 'fermeture' });
  }

  // Gives the four actions the same shape. The danger look is off by default and used for the
  // closing alone.
  const bouton = (icon: string, titre: string, onPress: () => void, isDanger = false) => (
    <Button
      variant={isDanger ? 'danger' : 'surface'}
      icon={icon}
      title={titre}
      onPress={onPress}
      style={styles.button}
    />
  );

  // The net amounts come from the same movements as the list, one line for each currency that
  // netsParDevise returns. They stand outside the scrolling list, so they stay in view however
  // long it gets.
  return (
    <Dialog
      visible
      title={t('cashSession.gestion.titre')}
      width={isSideBySide ? 900 : 620}
      share={0.9}
      closeLabel={t('cashSession.gestion.fermer')}
      onClose={onClose}
      actions={
        <>
          {bouton('arrow-down-circle-outline', t('cashSession.gestion.mouvementEntrant'), () =>
            setOuvert({ quoi: 'entrant' }),
          )}
          {bouton('arrow-up-circle-outline', t('cashSession.gestion.mouvementSortant'), () =>
            setOuvert({ quoi: 'sortant' }),
          )}
          {bouton('cash-outline', t('cashSession.gestion.ouvrirTiroir'), openDrawer)}
          {bouton('lock-closed-outline', t('cashSession.gestion.fermerCaisse'), fermer, true)}
        </>
      }
    >
      <View style={isSideBySide ? styles.columns : styles.column}>
        <View style={[styles.column, isSideBySide && styles.session]}>
          <ModalSection title={t('cashSession.gestion.sessionOuverte')}>
            <View style={styles.card}>
              <Text variant="row">
                {t('cashSession.gestion.ouverteDepuis', {
                  duree: ecrireDuree(session.dateOuverture),
                  heure: formatTime(session.dateOuverture),
                })}
              </Text>
              <Text variant="hint" color={colors.textSecondary}>
                {t('cashSession.gestion.caissier', {
                  nom: session.caissierOuverture || t('cashSession.gestion.caissierInconnu'),
                })}
              </Text>
            </View>
            {session.fonds.map(({ id, codeDevise, montantOuverture }) => (
              <View key={id} style={styles.card}>
                <Text variant="row">{codeDevise}</Text>
                <Text variant="hint" color={colors.textSecondary}>
                  {t('cashSession.gestion.fondInitial', {
                    montant: formatMontant(montantOuverture, { codeDevise }),
                  })}
                </Text>
              </View>
            ))}
          </ModalSection>
        </View>
        <View style={[styles.column, isSideBySide && styles.mouvements]}>
          <ModalSection title={t('cashSession.gestion.mouvements')}>
            {mouvements.length > 0 ? (
              <ScrollView style={styles.list}>
                {mouvements.map((mouvement) => (
                  <MouvementRow
                    key={mouvement.id}
                    mouvement={mouvement}
                    onModifier={() => setOuvert({ quoi: 'modifier', id: mouvement.id })}
                    onSupprimer={() => setOuvert({ quoi: 'supprimer', id: mouvement.id })}
                  />
                ))}
              </ScrollView>
            ) : (
              <Text color={colors.textSecondary} style={styles.card}>
                {t('cashSession.gestion.aucunMouvement')}
              </Text>
            )}
          </ModalSection>
          {netsParDevise(mouvements).map(([code, net]) => (
            <View key={code} style={styles.net}>
              <Text variant="hint" color={colors.textSecondary}>
                {t('cashSession.gestion.netMouvements', { code })}
              </Text>
              <Text variant="amount">{formatMontant(net, { codeDevise: code })}</Text>
            </View>
          ))}
        </View>
      </View>
      <MouvementCaisseModal
        visible={quoi === 'entrant' || quoi === 'sortant' || Boolean(modifie)}
        typesAutorises={quoi === 'entrant' || quoi === 'sortant' ? NOUVEAUX[quoi] : undefined}
        mouvement={modifie || null}
        onClose={hide}
      />
      <ConfirmationDialog
        visible={quoi === 'supprimer'}
        title={t('cashSession.gestion.supprimerTitre')}
        message={t('cashSession.gestion.supprimerMessage')}
        icon="trash-outline"
        confirmText={t('cashSession.gestion.supprimer')}
        confirmButtonStyle="destructive"
        onConfirm={() => {
          // The id exists only on the 'modifier' and 'supprimer' variants of Ouvert, so the test
          // is needed to reach it, and it keeps an edit's id from being deleted.
          if (ouvert?.quoi === 'supprimer') void supprimer(ouvert.id);
        }}
        onClose={hide}
      />
      <FermetureSessionModal
        visible={quoi === 'fermeture'}
        onClose={hide}
        onFermee={(fermee) => {
          // The session is passed along because it is no longer the open one and couldn't be asked
          // for that way. Printing isn't awaited, so this dialog closes without waiting for the
          // printer.
          void CashSessionPrintService.imprimerFermeture(fermee);
          onClose();
        }}
      />
    </Dialog>
  );
}

/**
 * The 2 to 3 split between session and movements applies side by side only; in one column both
 * take their natural height. The list scrolls beyond a height of 280.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: spacing.md },
  column: { gap: spacing.md },
  session: { flex: 2 },
  mouvements: { flex: 3, gap: spacing.sm },
  card: { paddingHorizontal: spacing.md, paddingVertical: spacing.snug },
  list: { maxHeight: 280 },
  net: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.snug,
  },
  button: { flex: 1, minWidth: 130, flexDirection: 'column', gap: spacing.xs, paddingHorizontal: spacing.sm },
});
