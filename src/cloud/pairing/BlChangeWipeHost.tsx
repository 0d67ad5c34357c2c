import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { blChangeQuestion } from './blChangeWipe';

/** Asks, above any screen, before a pairing to another business location wipes the register. */
export function BlChangeWipeHost() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const question = useValeurPartagee(blChangeQuestion);
  if (!question) return null;
  return (
    <Dialog
      visible
      level="question"
      width={520}
      title={t('modals.blChangeWipe.title')}
      showCloseButton={false}
      closeOnBackdrop={false}
      closeOnRequest={false}
      actions={
        <AnswerButtons
          cancel={t('modals.blChangeWipe.cancel')}
          onCancel={() => question.answer(false)}
          confirm={t('modals.blChangeWipe.confirm')}
          onConfirm={() => question.answer(true)}
          variant="danger"
        />
      }
    >
      <Text>{t('modals.blChangeWipe.message')}</Text>
      {question.unsent > 0 ? (
        <Text variant="row" color={colors.error} style={styles.unsent}>
          {t('modals.blChangeWipe.unsent', { count: question.unsent })}
        </Text>
      ) : null}
    </Dialog>
  );
}

const styles = StyleSheet.create({ unsent: { marginTop: spacing.snug } });
