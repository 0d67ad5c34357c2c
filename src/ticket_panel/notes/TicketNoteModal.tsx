/*
 * Keeps a draft of a note while its dialog is open and passes it to onConfirm when it is saved.
 * The inner component exists only while visible, so a cancelled draft is gone at the next opening.
 * Texts and length are the ticket's by default; for the note of a line, the caller passes both.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TICKET_NOTE_MAX_LENGTH } from '../../cart/normaliserNote';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** Gets the new note, or null to remove it. The caller closes the dialog. */
  onConfirm: (note: string | null) => void;
  /**
   * Null, undefined and an empty text all open a blank field without the button that clears.
   */
  currentNote: string | null | undefined;
  /** Whose note it is: the texts stand under this key. */
  translationPrefix?: 'ticket.components.ticketNote' | 'ticket.components.ligneNote';
  maxLength?: number;
};

/** Edits the note of the ticket, or of one of its lines. */
export const TicketNoteModal = memo(function TicketNoteModal({ visible, ...others }: Props) {
  // The key mounts the dialog afresh if the stored note changes while it is open: the draft then
  // starts from the new note, and what was typed is lost.
  return visible ? <OpenTicketNote key={others.currentNote} {...others} /> : null;
});

/**
 * Saving trims the draft, and spaces alone become null, the same as clearing. The counter shows
 * the untrimmed length. A press beside the dialog doesn't close it, so it can't lose the draft.
 */
function OpenTicketNote({
  onClose,
  onConfirm,
  currentNote,
  translationPrefix: texts = 'ticket.components.ticketNote',
  maxLength = TICKET_NOTE_MAX_LENGTH,
}: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const [note, setNote] = useState(currentNote ?? '');
  return (
    <Dialog
      visible
      closeOnBackdrop={false}
      onClose={onClose}
      title={t(`${texts}.title`)}
      width={560}
      actions={
        <>
          {currentNote ? (
            <Button
              size="lg"
              variant="ghost"
              title={t(`${texts}.clear`)}
              onPress={() => {
                // The field is emptied here because closing is up to the caller; the removal
                // itself goes out at once, without a press on save.
                setNote('');
                onConfirm(null);
              }}
            />
          ) : null}
          <View style={styles.answers}>
            <Button size="lg" variant="ghost" title={t('common.cancel')} onPress={onClose} />
            <Button size="lg" title={t(`${texts}.save`)} onPress={() => onConfirm(note.trim() || null)} />
          </View>
        </>
      }
    >
      <TextField
        aria-label={t(`${texts}.title`)}
        multiline
        autoFocus
        autoCorrect={false}
        spellCheck={false}
        maxLength={maxLength}
        placeholder={t(`${texts}.placeholder`)}
        value={note}
        onChangeText={setNote}
        inputStyle={styles.text}
      />
      <Text variant="hint" color={colors.textSecondary} style={styles.counter}>
        {t(`${texts}.counter`, { count: note.length, max: maxLength })}
      </Text>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  text: { height: 128 },
  answers: { flexDirection: 'row', gap: spacing.snug },
  counter: { marginTop: spacing.xs, textAlign: 'right' },
});
