/*
 * Shows a dialog while `seedingQuestion` holds a question, and hands the choice back through that
 * question's `answer`: 'adopt', or null for later. `seedingHost.isMounted` tells the rest of the
 * program whether the dialog can appear.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { seedingHost, seedingQuestion } from './seedingChoice';

/** Asks, above any screen, whether the register takes over the back office's catalogue. */
export function SeedingChoiceHost() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const question = useValeurPartagee(seedingQuestion);
  // On unmounting, an open question is answered with null, as if put off. It is read from
  // `seedingQuestion` at that moment, because the effect runs once and its closure would only know
  // the question of the first render.
  useEffect(() => {
    seedingHost.isMounted = true;
    return () => {
      seedingHost.isMounted = false;
      seedingQuestion.get()?.answer(null);
    };
  }, []);
  if (!question) return null;
  // Closing by button, backdrop or request is turned off, so the user has to pick one of the two
  // answers.
  return (
    <Dialog
      visible
      level="question"
      width={520}
      title={t('modals.seeding.title')}
      showCloseButton={false}
      closeOnBackdrop={false}
      closeOnRequest={false}
      actions={
        <AnswerButtons
          cancel={t('modals.seeding.later')}
          onCancel={() => question.answer(null)}
          confirm={t('modals.seeding.adopt')}
          onConfirm={() => question.answer('adopt')}
        />
      }
    >
      <Text>{t('modals.seeding.message')}</Text>
      <Text variant="hint" color={colors.textSecondary} style={styles.hint}>
        {t('modals.seeding.adoptHint')}
      </Text>
    </Dialog>
  );
}

const styles = StyleSheet.create({ hint: { marginTop: spacing.sm } });
