/*
 * Offers the ways to add something to a level and reports which one was pressed. It stores nothing
 * and holds no state: the caller gets the choice through `onChoose` and acts on it.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { spacing } from '../../ui/theme/spacing';

/**
 * The caller branches on these values, so a new one needs a button here and a branch there.
 */
export type AddButtonChoice = 'createArticle' | 'chooseArticles' | 'newSubScreen';

/**
 * Without `canCreate` only choosing existing articles and cancelling are left.
 */
type Props = {
  /** The operator may make articles and folders. */
  canCreate: boolean;
  /**
   * Called without `onClose`: the caller itself has to take this dialog away or put the next one
   * in its place.
   */
  onChoose: (choice: AddButtonChoice) => void;
  /**
   * For leaving without a choice, by the cancel button or by the dialog's own closing.
   */
  onClose: () => void;
};

/** What is to be added on a level. The caller draws it only while it is open. */
export function AddButtonChoiceDialog({ canCreate, onChoose, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <Dialog visible title={t('cashier.editMode.addChoiceTitle')} width={420} onClose={onClose}>
      <View style={styles.choices}>
        {canCreate ? (
          <Button
            size="lg"
            icon="add"
            title={t('cashier.editMode.createArticle')}
            onPress={() => onChoose('createArticle')}
          />
        ) : null}
        <Button
          size="lg"
          variant="surface"
          icon="list-outline"
          title={t('cashier.editMode.chooseArticles')}
          onPress={() => onChoose('chooseArticles')}
        />
        {canCreate ? (
          <Button
            size="lg"
            variant="surface"
            icon="folder-outline"
            title={t('cashier.editMode.newSubScreen')}
            onPress={() => onChoose('newSubScreen')}
          />
        ) : null}
        <Button size="lg" variant="ghost" title={t('common.cancel')} onPress={onClose} />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ choices: { gap: spacing.snug } });
