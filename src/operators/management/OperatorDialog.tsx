/*
 * Edits an operator, or creates one when none is given, in a form kept as local state until it is
 * saved. Name, PIN, group and activity change only that state; saving merges it with what is
 * stored at that moment and passes the result to saveOperator. Cards and badges go another way:
 * MarkerField stores them at once, so they are offered only for an operator that exists. The
 * catalogue lock disables the fields of the form, but not the markers.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { overStored } from '../../data/overStored';
import type { GroupeUtilisateur } from '../../data/records';
import { useCatalogLock } from '../../data/useCatalogLock';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import type { Messages } from '../../ui/useMessageDialog';
import { PIN_LENGTH } from '../login/PIN_LENGTH';
import type { Operator } from '../Operator';
import { GroupeSelect } from './GroupeSelect';
import { MarkerField } from './MarkerField';
import type { markerKinds } from './markerKinds';
import { type OperatorForm, operatorForm } from './operatorForm';
import { operatorLists } from './operatorLists';
import { saveOperator } from './saveOperator';

type Props = {
  /** None while a new one is being created. */
  operator: Operator | null;
  groupes: readonly Pick<GroupeUtilisateur, 'id' | 'nom'>[];
  /** Those for which the register has a reader. */
  markers: readonly (keyof typeof markerKinds)[];
  messages: Messages;
  onClose: () => void;
};

export function OperatorDialog(props: Props) {
  const { operator, groupes, markers, messages, onClose } = props;
  const { t } = useTranslation();
  const isLocked = useCatalogLock();
  // The form as it was at opening, kept unchanged as the base for the merge in save. The
  // initialiser runs for the first render only, so a renewed operator prop does not overwrite what
  // is being typed.
  const [opened] = useState(() => operatorForm(operator));
  const [form, setForm] = useState(opened);
  // Works on the current state and not on the rendered one, so two changes before the next render
  // both count.
  const change = (changes: Partial<OperatorForm>) => setForm((current) => ({ ...current, ...changes }));

  // Holds while the operator has a PIN and its removal has not been confirmed in this form. It
  // brings the edit hint, the dotted placeholder and the remove button. An operator without a PIN
  // gets no hint, a new one gets the hint for creating.
  const keepsPin = form.keepsPin && operator?.hasPin;
  const pinHint = keepsPin ? 'users.fields.pinHintEdit' : operator ? null : 'users.fields.pinHintCreate';

  function save(): string | null {
    // Looked up when saving, because the record may have changed since the dialog was opened. If
    // the back office set the PIN 2580 meanwhile and the PIN was left alone here, 2580 stays. For
    // a new or a deleted operator nothing is found, and the merge gets undefined.
    const stored = operatorLists.operators().find(({ id }) => id === operator?.id);
    const mistake = saveOperator(operator, overStored(form, opened, stored && operatorForm(stored)));
    // Null means that there was no mistake; otherwise the translated text goes back to
    // RecordDialog.
    return mistake && t(mistake);
  }

  function askToRemovePin(): void {
    messages.showMessage({
      title: t('users.dialogs.removePin.title'),
      message: t('users.dialogs.removePin.message'),
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      // Confirming changes only the form. The stored PIN remains until the form is saved.
      onConfirm: () => change({ pin: '', keepsPin: false }),
    });
  }

  return (
    <RecordDialog
      title={t(operator ? 'users.editTitle' : 'users.newTitle')}
      width={560}
      texts={{
        save: t(operator ? 'common.edit' : 'common.create'),
        saved: t(operator ? 'users.success.modified' : 'users.success.created'),
        failed: t('users.errors.saveFailed'),
      }}
      teller={messages}
      save={save}
      onClose={onClose}
    >
      <View style={styles.names}>
        <TextField
          label={t('users.fields.name')}
          placeholder={t('users.fields.namePlaceholder')}
          value={form.nom}
          onChangeText={(nom) => change({ nom })}
          disabled={isLocked}
          style={styles.name}
        />
        <TextField
          label={t('users.fields.firstName')}
          placeholder={t('common.optional')}
          value={form.prenom}
          onChangeText={(prenom) => change({ prenom })}
          disabled={isLocked}
          style={styles.name}
        />
      </View>
      <View style={styles.pin}>
        <TextField
          label={[t('users.fields.pin'), pinHint && t(pinHint)].filter(Boolean).join(' ')}
          placeholder={keepsPin ? '••••••' : '123456'}
          secureTextEntry
          autoComplete="new-password"
          inputMode="numeric"
          value={form.pin}
          onChangeText={(text) => change({ pin: text.replace(/\D/g, '').slice(0, PIN_LENGTH) })}
          disabled={isLocked}
          style={styles.name}
        />
        {keepsPin ? (
          <Button
            variant="danger"
            icon="trash-outline"
            title={t('users.actions.removePin')}
            disabled={isLocked}
            onPress={askToRemovePin}
          />
        ) : null}
      </View>
      {operator
        ? markers.map((kind) => (
            <MarkerField key={kind} kind={kind} operator={operator} messages={messages} />
          ))
        : null}
      <GroupeSelect
        groups={groupes}
        value={form.groupeId}
        onValueChange={(groupeId) => change({ groupeId })}
        isDisabled={isLocked}
      />
      <SwitchRow
        label={t('users.fields.activeUser')}
        value={form.actif}
        onValueChange={(actif) => change({ actif })}
        disabled={isLocked}
      />
    </RecordDialog>
  );
}

/**
 * Two name fields stand side by side when the row holds 400 plus the gap; in a narrower one the
 * second wraps below.
 */
const styles = StyleSheet.create({
  names: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  name: { flexGrow: 1, flexBasis: 200 },
  pin: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: spacing.snug },
});
