/*
 * Draws the question held in blChangeQuestion and settles its promise, so the pairing code that
 * awaits it can go on or stop. Confirming answers yes at once if the signed-in operator may manage
 * users or if no manager has a PIN; otherwise a PIN step comes between. Each answer also empties
 * the shared value, which takes the host off the screen again. It has to be mounted for a question
 * to be seen, since the asker waits without a time limit.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { AuthService } from '../../operators/AuthService';
import { PinQuestion } from '../../operators/PinQuestion';
import { pinsOfManagers } from '../../operators/pinsOfManagers';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { blChangeQuestion } from './blChangeWipe';

/** A register that was deactivated stands there for anybody, and any house's code would do. */
const needsPin = () => !AuthService.hasPermission('UTILISATEURS_GERER') && pinsOfManagers().length > 0;

/** Asks, above any screen, before a pairing wipes the register or makes a customer display of it. */
export function BlChangeWipeHost() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const question = useValeurPartagee(blChangeQuestion);
  // Keeps the question itself rather than a flag. A newer question is another object, so it starts
  // at the dialog again and can't inherit the PIN step of the one it replaced.
  const [asked, setAsked] = useState<typeof question>(null);
  if (!question) return null;
  const { what, answer } = question;
  const isDisplay = what === 'becomesDisplay';
  const text = isDisplay ? 'modals.becomesDisplay' : 'modals.blChangeWipe';
  if (asked === question)
    return (
      <PinQuestion
        reason={t('modals.blChangeWipe.pinReason')}
        onProven={() => answer(true)}
        onClose={() => answer(false)}
      />
    );
  // Backdrop, close button and close request are all switched off: the waiting pairing needs an
  // explicit yes or no from the two buttons.
  return (
    <Dialog
      visible
      level="question"
      width={520}
      title={t(`${text}.title`)}
      showCloseButton={false}
      closeOnBackdrop={false}
      closeOnRequest={false}
      actions={
        <AnswerButtons
          cancel={t('modals.blChangeWipe.cancel')}
          onCancel={() => answer(false)}
          confirm={t(`${text}.confirm`)}
          onConfirm={() => (needsPin() ? setAsked(question) : answer(true))}
          variant="danger"
        />
      }
    >
      <Text>{t(`${text}.message`)}</Text>
      {!isDisplay && what.unsent > 0 ? (
        <Text variant="row" color={colors.error} style={styles.unsent}>
          {t('modals.blChangeWipe.unsent', { count: what.unsent })}
        </Text>
      ) : null}
    </Dialog>
  );
}

const styles = StyleSheet.create({ unsent: { marginTop: spacing.snug } });
