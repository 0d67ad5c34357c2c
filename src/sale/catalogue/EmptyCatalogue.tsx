/*
 * Fills the place of the article grid while there are no screens. The operator's rights decide
 * whether there is a button to add the first one; whether articles exist decides the title and, if
 * there is a button, the message. Pressing it goes through the shared edit mode, which has to be
 * entered before something is requested in it.
 */
import { StyleSheet, View } from 'react-native';
import { articlesToPlace } from '../../catalogue/buttons/articlesToPlace';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';
import { useCatalogEditAccess } from './edit/useCatalogEditAccess';
import { useCatalogEditMode } from './edit/useCatalogEditMode';

/** Stands where a register without screens would show its articles, and says how to begin. */
export function EmptyCatalogue({ compact }: { compact: boolean }) {
  const { t } = useTranslation();
  const { dispatch } = useCatalogEditMode();
  const { canEnter, canCreate } = useCatalogEditAccess();
  const hasArticles = useRemembered(articlesToPlace).length > 0;
  const addEcran = () => {
    dispatch({ type: 'ENTER' });
    dispatch({ type: 'REQUEST', request: { kind: 'addEcran' } });
  };
  const begin =
    canEnter && canCreate ? (
      <Button icon="add" title={t('cashier.editMode.addEcranTile')} onPress={addEcran} />
    ) : null;
  // Without the button the message is beginElsewhere, whether or not there are articles. The
  // compact form has no room for words and may thus stay blank.
  const message = !begin ? 'beginElsewhere' : hasArticles ? 'beginWithEcran' : 'begin';
  if (compact) return <View style={styles.middle}>{begin}</View>;
  return (
    <View style={styles.middle}>
      <EmptyState
        icon="grid-outline"
        title={t(hasArticles ? 'cashier.editMode.noEcran' : 'articles.empty.noArticles')}
        message={t(`cashier.editMode.${message}`)}
        action={begin}
      />
    </View>
  );
}

const styles = StyleSheet.create({ middle: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
