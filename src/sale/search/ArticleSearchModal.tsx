/*
 * Searches the catalogue in a dialog and puts the chosen article into the cart. ArticleSearch
 * turns the query into rows and hands the chosen article up to add, which leaves an open price to
 * useArticleEntry and adds other articles itself in the keypad's quantity. A refusal keeps the
 * dialog open, while success empties the keypad and closes it. The toast's id outlasts the
 * closing, so that the next opening can take the message away.
 */
import { useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { quantiteSaisie } from '../../cart/entry/keypadEntry';
import { useArticleEntry } from '../../cart/entry/useArticleEntry';
import { estPrixOuvert } from '../../cart/lines/estPrixOuvert';
import { prixDeVente } from '../../cart/lines/prixDeVente';
import { texteDuPrix } from '../../cart/lines/texteDuPrix';
import { useTicketActions } from '../../cart/useTicketActions';
import { useTicketGetter } from '../../cart/useTicketGetter';
import { useTicketSelector } from '../../cart/useTicketSelector';
import type { SerializedArticle } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { panierVisible } from '../../ticket_panel/panierVisible';
import { Dialog } from '../../ui/Dialog';
import { EmptyState } from '../../ui/EmptyState';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { createArticleSearch } from './createArticleSearch';
import { QueryField } from './QueryField';

type Props = { visible: boolean; onClose: () => void };

/** Finds an article by its name and adds it to the cart: one, or as many as the keypad says. */
export function ArticleSearchModal({ visible, onClose }: Props) {
  const { t } = useTranslation();
  const { showError, showSuccess, removeToast } = useToast();
  const getCart = useTicketGetter();
  const { addItem, clearNumericInput } = useTicketActions();
  const { handleArticleSelect, priceDialog } = useArticleEntry();
  const lastAdded = useRef('');

  // Who looks for the next article has seen that the last one was added, and needs the room.
  useEffect(() => {
    if (visible) removeToast(lastAdded.current);
  }, [visible, removeToast]);

  function add(article: SerializedArticle): void {
    // The price has yet to be entered, so useArticleEntry takes over. Its priceDialog is drawn
    // beside the search dialog, not inside, and so doesn't go away with it.
    if (estPrixOuvert(article)) {
      onClose();
      handleArticleSelect([article]);
      return;
    }
    // The quantity is read at the moment of the choice and before the keypad is cleared. After a
    // refusal both the dialog and the typed number stay, so the operator can choose again.
    if (!addItem(article, quantiteSaisie(getCart().numericInput))) {
      showError(t('topBar.search.addError'));
      return;
    }
    clearNumericInput();
    onClose();
    // The message would cover the line that has just come.
    if (!panierVisible.get())
      lastAdded.current = showSuccess(t('topBar.search.articleAdded', { name: article.libelle }));
  }

  return (
    <>
      <Dialog
        visible={visible}
        onClose={onClose}
        title={t('topBar.search.title')}
        width={560}
        atTop
        scrolls={false}
      >
        <ArticleSearch onChoose={add} />
      </Dialog>
      {priceDialog}
    </>
  );
}

/** Each opening starts anew. */
function ArticleSearch({ onChoose }: { onChoose: (article: SerializedArticle) => void }) {
  const { t } = useTranslation();
  // The function itself is passed, and React calls it when the component mounts. The search it
  // returns keeps the catalogue it has read, so later queries of the same opening don't read it
  // again.
  const [search] = useState(createArticleSearch);
  const [query, setQuery] = useState('');
  // The dialog shows at once; the catalogue is read a moment later.
  const asked = useDeferredValue<string | null>(query, null);
  // Null means that nothing has been searched yet and keeps the tall placeholder; an empty array
  // means no match and shows the empty state. An empty query is searched too and gives the first
  // articles.
  const found = useMemo(() => (asked === null ? null : search(asked)), [search, asked]);
  return (
    <>
      <QueryField onSearch={setQuery} />
      <ScrollView style={{ flexGrow: 0 }}>
        {/* Until then the dialog is as high as it can be, so that it doesn't jump. */}
        {found ? null : <View style={{ height: 2000 }} />}
        {found?.map((article) => (
          <FoundArticle key={article.id} article={article} onPress={() => onChoose(article)} />
        ))}
        {found?.length === 0 ? <EmptyState icon="search-outline" title={t('topBar.search.empty')} /> : null}
      </ScrollView>
    </>
  );
}

type FoundArticleProps = { article: SerializedArticle; onPress: () => void };

function FoundArticle({ article, onPress }: FoundArticleProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Depends on the cart's orderType, so the price shown follows when that changes while the list
  // is open.
  const prix = useTicketSelector(({ orderType }) => prixDeVente(article, orderType));
  return (
    <Touchable
      onPress={onPress}
      style={[styles.row, { borderColor: colors.borderLight }]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      <Text>{article.libelle || 'Article'}</Text>
      <Text variant="bodySmall" color={colors.textSecondary}>
        {texteDuPrix(prix, article.prixType, t)}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    justifyContent: 'center',
    paddingHorizontal: 20,
    paddingVertical: 8,
    borderTopWidth: 1,
  },
});
