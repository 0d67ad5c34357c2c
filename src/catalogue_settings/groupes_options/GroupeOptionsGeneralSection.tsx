/*
 * Draws the general fields of an option group: its name, the rules for how many options may be
 * chosen, a forced price and whether it is active. It keeps no state of its own: values come from
 * form, and each input hands its new value to change as a partial update. Fields that depend on
 * each other are changed in one call, so the form never holds one without the other.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { NumberStepper } from '../../ui/dialog_parts/NumberStepper';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { SwitchRow } from '../../ui/SwitchRow';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import type { GroupeFormProps } from './groupeForm';

/** What the group is called, how many options it asks for and what they cost. */
export function GroupeOptionsGeneralSection({ form, change }: GroupeFormProps) {
  const { t } = useTranslation();
  // The price field shows only while forcerPrix is on. Switching it off leaves prixForce in the
  // form, so the same text is back when it is switched on again. The price is handed on as typed,
  // without being parsed here.
  return (
    <View style={styles.section}>
      <TextField
        label={t('ticket.components.groupeOptionsSection.labelLibelle')}
        placeholder={t('ticket.components.groupeOptionsSection.placeholderLibelle')}
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <ReglesSelectionSection form={form} change={change} />
      <SwitchRow
        label={t('ticket.components.groupeOptionsSection.forcerPrix')}
        description={t('ticket.components.groupeOptionsSection.forcerPrixDesc')}
        value={form.forcerPrix}
        onValueChange={(forcerPrix) => change({ forcerPrix })}
      />
      {form.forcerPrix ? (
        <TextField
          label={t('ticket.components.groupeOptionsSection.prixForce')}
          placeholder={t('ticket.components.groupeOptionsSection.placeholderPrixForce')}
          inputMode="decimal"
          selectTextOnFocus
          value={form.prixForce}
          onChangeText={(prixForce) => change({ prixForce })}
        />
      ) : null}
      <SwitchRow label={t('common.active')} value={form.actif} onValueChange={(actif) => change({ actif })} />
    </View>
  );
}

/**
 * Holds the two pairs that belong together: selectionRequise with choixMin, and aucunMaximum with
 * choixMax. A switch that changes one of a pair sets the other as well.
 */
function ReglesSelectionSection({ form, change }: GroupeFormProps) {
  const { t } = useTranslation();
  const { selectionRequise, choixMin, choixMax, aucunMaximum } = form;
  // Requiring a choice raises the minimum to at least 1: 0 becomes 1, while 3 would stay 3. No
  // longer requiring it sets the minimum to 0 and disables its stepper, so after 3, off and on
  // again gives 1. Without a maximum, choixMax is set to 0 and its stepper is disabled; taking the
  // limit back starts from that 0, not from the earlier number.
  return (
    <>
      <LabelWithHint
        label={t('ticket.components.groupeOptionsSection.reglesSelection')}
        hint={t('ticket.components.groupeOptionsSection.reglesSelectionDesc')}
      />
      <SwitchRow
        label={t('ticket.components.groupeOptionsSection.selectionRequise')}
        description={t(
          `ticket.components.groupeOptionsSection.selectionRequise${selectionRequise ? 'On' : 'Off'}`,
        )}
        value={selectionRequise}
        onValueChange={(isRequired) =>
          change({ selectionRequise: isRequired, choixMin: isRequired ? Math.max(1, choixMin) : 0 })
        }
      />
      <View style={styles.row}>
        <Text style={styles.label}>{t('ticket.components.groupeOptionsSection.nombreMinArticles')}</Text>
        <NumberStepper
          value={choixMin}
          min={selectionRequise ? 1 : 0}
          disabled={!selectionRequise}
          onValueChange={(next) => change({ choixMin: next })}
          decrementAccessibilityLabel={t('ticket.components.groupeOptionsSection.decrementMin')}
          incrementAccessibilityLabel={t('ticket.components.groupeOptionsSection.incrementMin')}
        />
      </View>
      <View style={styles.row}>
        <Text style={styles.label}>{t('ticket.components.groupeOptionsSection.nombreMaxArticles')}</Text>
        <NumberStepper
          value={aucunMaximum ? 0 : choixMax}
          disabled={aucunMaximum}
          onValueChange={(next) => change({ choixMax: next })}
          decrementAccessibilityLabel={t('ticket.components.groupeOptionsSection.decrementMax')}
          incrementAccessibilityLabel={t('ticket.components.groupeOptionsSection.incrementMax')}
        />
      </View>
      <SwitchRow
        label={t('ticket.components.groupeOptionsSection.aucunMaximum')}
        value={aucunMaximum}
        onValueChange={(isUnlimited) =>
          change({ aucunMaximum: isUnlimited, choixMax: isUnlimited ? 0 : choixMax })
        }
      />
    </>
  );
}

/**
 * The label takes the free width, which puts the steppers of both rows at the same edge.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  label: { flex: 1 },
});
