/*
 * Records a new movement of cash or changes an existing one, depending on whether one is given.
 * The amount is held as typed text without a sign, and its sign apart in signe; enregistrer joins
 * the two for a correction and ignores the sign for other types. The fields take their starting
 * values once, on mounting, and reach CashSessionService only when the operator confirms. The
 * dialog closes after a successful save and stays open with its entries after a failure.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FieldsOf } from '../data/copyFields';
import { formatMontant } from '../data/money/formatMontant';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { montantEnNombre, respectePasDevise } from '../data/money/roundToStep';
import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { Chip } from '../ui/Chip';
import { Dialog } from '../ui/Dialog';
import { AnswerButtons } from '../ui/dialog_parts/AnswerButtons';
import { AfficheurSaisie } from '../ui/keypad/AfficheurSaisie';
import { RANGEES_DECIMAL } from '../ui/keypad/touches';
import { Text } from '../ui/Text';
import { TextField } from '../ui/TextField';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useChange } from '../ui/useChange';
import { useWindow } from '../ui/useWindow';
import { CashSessionService } from './CashSessionService';
import { NumericKeypad } from './NumericKeypad';
import { PasInvalide } from './PasInvalide';
import { TYPES_MOUVEMENT, type TypeMouvement, useTypeMouvement } from './useTypeMouvement';
import { visiblement } from './visiblement';

type Props = {
  visible: boolean;
  /** What a new movement can be; the first one is proposed. */
  typesAutorises?: readonly TypeMouvement[];
  /** The movement to change; without it a new one is recorded. */
  mouvement?: FieldsOf<'MouvementCaisse'> | null;
  onClose: () => void;
};

/** Writes down money that goes into the drawer, or out of it, other than by a sale. */
export function MouvementCaisseModal({ visible, ...others }: Props) {
  // The key makes a different movement start a new form, as the fields read the record on mounting
  // only. A new movement has no id; its form starts fresh because hiding the dialog unmounts it.
  return visible ? <OpenMouvement key={others.mouvement?.id} {...others} /> : null;
}

function OpenMouvement({ typesAutorises = [], mouvement, onClose }: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isWide } = useWindow();
  const { showSuccess } = useToast();
  const nommer = useTypeMouvement();
  const { change, isRunning } = useChange();
  // An edit may turn a movement into any known type, whatever the caller allows for new ones. A
  // missing or empty list also falls back to all types, so that there is a first one to propose.
  const types = mouvement || typesAutorises.length === 0 ? TYPES_MOUVEMENT : typesAutorises;
  // The currencies of all the session's funds, controlled or not, as they were when the dialog
  // opened. Without an open session the list is empty.
  const [devises] = useState(
    () => CashSessionService.getSessionOuverte()?.fonds.map(({ codeDevise }) => codeDevise) ?? [],
  );
  // For an edit the stored type wins; otherwise the first allowed one is taken, which makes the
  // order of typesAutorises count.
  const [type, setType] = useState<string>(mouvement?.type ?? types[0]!);
  // Tries the record's own currency, then the session's first fund, and the active currency when
  // the session has no fund.
  const [codeDevise, setCodeDevise] = useState(mouvement?.codeDevise ?? devises[0] ?? getDeviseActive().code);
  // The stored amount is split in two: -12.5 starts as the text '12.5' with signe at -1, and
  // saving a correction multiplies them back to -12.5. A new movement starts empty and positive.
  const [valeur, setValeur] = useState(mouvement ? String(Math.abs(mouvement.montant)) : '');
  const [signe, setSigne] = useState(mouvement && mouvement.montant < 0 ? -1 : 1);
  const [motif, setMotif] = useState(mouvement?.motif ?? '');
  const montant = montantEnNombre(valeur);
  const isCorrection = type === 'correction';

  function enregistrer(): void {
    // For types other than a correction the sign is left out, because CashSessionService refuses a
    // negative amount for them.
    const saisi = {
      type,
      codeDevise,
      montant: isCorrection ? signe * montant : montant,
      motif: motif.trim() || null,
    };
    // The cashier is sent along for a new movement only, so an edit doesn't put the name of
    // whoever edits in place of the one who recorded it. Without a current user the name is null.
    void change(
      () =>
        visiblement<unknown>(() =>
          mouvement
            ? CashSessionService.modifierMouvement({ id: mouvement.id, ...saisi })
            : CashSessionService.enregistrerMouvement({
                ...saisi,
                caissier: AuthService.getCurrentUser()?.nom ?? null,
              }),
        ),
      {
        onDone: () => {
          // Reached only when the save has succeeded, so the dialog is still there with its values
          // when it fails.
          showSuccess(t(`cashSession.mouvement.${mouvement ? 'modificationSucces' : 'succes'}`));
          onClose();
        },
        failure: t('cashSession.mouvement.erreur'),
        log: 'Enregistrement du mouvement de caisse impossible:',
      },
    );
  }

  // With one option or none there is nothing to choose, and the group is left out: a session with
  // a single currency shows no currency choice. Options are labelled with their own text unless
  // nom is given, which suits currency codes.
  const choix = (
    titre: string,
    options: readonly string[],
    choisie: string,
    choisir: (option: string) => void,
    nom = (option: string) => option,
  ) =>
    options.length > 1 ? (
      <View style={styles.group}>
        <Text variant="hint" color={colors.textSecondary}>
          {titre}
        </Text>
        <View style={styles.chips}>
          {options.map((option) => (
            <Chip
              key={option}
              label={nom(option)}
              selected={option === choisie}
              onPress={() => choisir(option)}
            />
          ))}
        </View>
      </View>
    ) : null;

  // No direction is passed in, so the title is told from the types: a list with 'prelevement' is
  // the outgoing one, and ['apport'] gives the incoming title. An edit has its own title, whatever
  // the types.
  const titre = mouvement
    ? 'titreModification'
    : types.includes('prelevement')
      ? 'titreSortant'
      : 'titreEntrant';
  // While a save is running the dialog gets no onClose, so a close request doesn't take the form
  // away before the outcome is known.
  const leave = isRunning ? undefined : onClose;
  // Confirming needs an amount above 0 that fits the currency's step. Both tests look at the
  // amount before its sign is applied, so a correction of -5 passes as 5, while an empty entry
  // can't be saved.
  return (
    <Dialog
      visible
      title={t(`cashSession.mouvement.${titre}`)}
      width={isWide ? 760 : 460}
      closeLabel={t('cashSession.mouvement.annuler')}
      closeOnBackdrop={false}
      onClose={leave}
      actions={
        <AnswerButtons
          cancel={t('cashSession.mouvement.annuler')}
          onCancel={onClose}
          confirm={t('cashSession.mouvement.valider')}
          disabled={montant <= 0 || !respectePasDevise(montant, codeDevise)}
          running={isRunning && t('cashSession.mouvement.enregistrementEnCours')}
          onConfirm={enregistrer}
        />
      }
    >
      <View style={isWide ? styles.columns : styles.column}>
        <View style={[styles.column, isWide && styles.grows]}>
          {choix(
            t('cashSession.mouvement.type'),
            types,
            type,
            (chosen) => {
              setType(chosen);
              // The sign button is shown for a correction alone, so a minus left behind would be
              // out of sight. After choosing '-', going to 'depense' and back to 'correction'
              // starts at '+' again.
              if (chosen !== 'correction') setSigne(1);
            },
            nommer,
          )}
          {choix(t('cashSession.mouvement.devise'), devises, codeDevise, setCodeDevise)}
          <TextField
            label={t('cashSession.mouvement.motif')}
            placeholder={t('cashSession.mouvement.motifPlaceholder')}
            value={motif}
            onChangeText={setMotif}
            spellCheck={false}
          />
        </View>
        <View style={[styles.group, isWide && styles.grows]}>
          <Text variant="hint" color={colors.textSecondary}>
            {t('cashSession.mouvement.montant')}
          </Text>
          <AfficheurSaisie texte={formatMontant(montant, { codeDevise })} attenue={!valeur}>
            {isCorrection ? (
              <Touchable
                aria-label={t('cashSession.mouvement.basculerSigne')}
                onPress={() => setSigne(-signe)}
                style={[styles.signe, { backgroundColor: colors.surfaceVariant, borderColor: colors.border }]}
              >
                <Text variant="total" color={signe < 0 ? colors.error : colors.success}>
                  {signe < 0 ? '-' : '+'}
                </Text>
              </Touchable>
            ) : null}
          </AfficheurSaisie>
          <PasInvalide montant={montant} codeDevise={codeDevise} />
          <NumericKeypad
            value={valeur}
            onChangeValeur={setValeur}
            onClear={() => setValeur('')}
            onBackspace={() => setValeur(valeur.slice(0, -1))}
            placeholder="0"
            showInput={false}
            rangees={RANGEES_DECIMAL}
          />
        </View>
      </View>
    </Dialog>
  );
}

/**
 * Type, currency and reason stand beside the keypad on a wide window and above it otherwise; grows
 * shares the width equally and is applied only side by side.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: spacing.lg },
  column: { gap: spacing.md },
  grows: { flex: 1 },
  group: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  signe: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: corners.control,
  },
});
