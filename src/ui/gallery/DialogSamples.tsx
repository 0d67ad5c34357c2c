/*
 * Shows the app's kinds of dialog behind four buttons, to be tried by hand. Three of them are
 * opened by a flag of their own, while the question about the printer goes through the message
 * hook. The form also gets the means to open that question and the register's one, so that dialogs
 * can be seen on top of an open dialog. Nothing is saved or deleted: the answers only close or
 * open dialogs.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BlurModalOverlay } from '../BlurModalOverlay';
import { Button } from '../Button';
import { Card } from '../Card';
import { ConfirmationDialog } from '../ConfirmationDialog';
import { STANDARD_COLORS } from '../colors/STANDARD_COLORS';
import { Dialog } from '../Dialog';
import { Modal } from '../Modal';
import { Select } from '../Select';
import { Text } from '../Text';
import { TextField } from '../TextField';
import { Touchable } from '../Touchable';
import { useTheme } from '../theme/useTheme';
import { useMessageDialog } from '../useMessageDialog';
import { getStandardModalStyles } from '../window/getStandardModalStyles';

/**
 * The values are texts because the form holds its choice as one; its starting '8.1' has to match
 * an entry here.
 */
const VAT = [
  { value: '8.1', label: '8.1 %' },
  { value: '2.6', label: '2.6 %' },
];

export function DialogSamples() {
  // The hook only provides the dialog as an element; it has to stand in the tree below for a
  // message to be seen.
  const { showMessage, messageDialog } = useMessageDialog();
  const [isEditing, setIsEditing] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  const [isBlurred, setIsBlurred] = useState(false);
  // Serves both the first button and the form's delete button, so the same question can be seen
  // alone and over the form.
  const remove = () =>
    showMessage({
      title: 'Supprimer l’imprimante',
      message: 'Voulez-vous vraiment supprimer « Cuisine » ?',
      confirmText: 'Supprimer',
      confirmButtonStyle: 'destructive',
      // Confirming asks for a second message through the same hook, which tries one message
      // following directly on another. The error has a single button, as there is nothing left to
      // cancel.
      onConfirm: () =>
        showMessage({
          title: 'Erreur',
          message: 'L’imprimante imprime encore.',
          icon: 'alert-circle-outline',
          confirmText: 'OK',
          showCancel: false,
        }),
    });
  // The register's question is a sibling of the form's dialog, not its child, and may be open
  // along with it. A press beside it is set not to close it, unlike the blurred sample, where both
  // the backdrop and a close request clear the flag.
  return (
    <>
      <Button variant="surface" title="Question, then error" onPress={remove} />
      <Button variant="surface" title="Form" onPress={() => setIsEditing(true)} />
      <Button variant="surface" title="Question of the register" onPress={() => setIsAsking(true)} />
      <Button variant="surface" title="Blurred" onPress={() => setIsBlurred(true)} />
      {messageDialog}
      <Dialog
        visible={isEditing}
        onClose={() => setIsEditing(false)}
        title="Modifier l’article"
        width={560}
        actions={
          <>
            <Button variant="surface" title="Annuler" onPress={() => setIsEditing(false)} />
            <Button title="Enregistrer" onPress={() => setIsEditing(false)} />
          </>
        }
      >
        <ArticleForm onDelete={remove} onAsk={() => setIsAsking(true)} />
      </Dialog>
      <ConfirmationDialog
        visible={isAsking}
        level="question"
        onClose={() => setIsAsking(false)}
        title="Changement d’établissement"
        message="Cette question se répond au-dessus de tout dialogue ouvert."
        closeOnBackdrop={false}
      />
      <Modal visible={isBlurred} onRequestClose={() => setIsBlurred(false)}>
        <BlurModalOverlay onBackdropPress={() => setIsBlurred(false)}>
          <Card>
            <Text>Échappe ou touche à côté</Text>
          </Card>
        </BlurModalOverlay>
      </Modal>
    </>
  );
}

/**
 * Holds the chosen colour and VAT rate itself and passes neither on; the name isn't held at all,
 * since the field only gets a default. Its two buttons call back to the parent, which owns the
 * dialogs they open.
 */
function ArticleForm({ onDelete, onAsk }: { onDelete: () => void; onAsk: () => void }) {
  const { colors, isDarkMode } = useTheme();
  const look = getStandardModalStyles(colors);
  const [color, setColor] = useState<string>(STANDARD_COLORS[1]);
  const [vat, setVat] = useState('8.1');
  // Later styles win: the white swatch gets its special look in light mode only, and the mark of
  // the chosen colour comes last so that it also shows on white.
  return (
    <View style={styles.form}>
      <TextField label="Nom" defaultValue="Café crème" autoFocus />
      <Select label="TVA" options={VAT} value={vat} onChange={setVat} />
      <View style={look.colorGrid}>
        {STANDARD_COLORS.map((own) => (
          <Touchable
            key={own}
            aria-label={own}
            onPress={() => setColor(own)}
            style={[
              look.colorOption,
              { backgroundColor: own },
              own === '#FFFFFF' && !isDarkMode && look.colorOptionWhite,
              own === color && look.colorOptionSelected,
            ]}
          />
        ))}
      </View>
      <Button variant="outline" title="Supprimer…" onPress={onDelete} />
      <Button variant="outline" title="Question du registre" onPress={onAsk} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 16 } });
