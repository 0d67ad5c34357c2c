/*
 * Gives quick access to the article search and to a reprint of the last ticket. The reprint is
 * left to its hook, while the search only needs an open flag here.
 */
import { memo, useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { useReprintLastTicket } from '../../printing/useReprintLastTicket';
import { ArticleSearchModal } from '../../sale/search/ArticleSearchModal';
import { IconButton } from '../../ui/IconButton';

/** What the action rail offers on windows that are wide enough for one. */
export const QuickActions = memo(function QuickActions() {
  const { t } = useTranslation();
  const reprintLastTicket = useReprintLastTicket();
  // The modal stays in the tree and is told through this flag whether to show, so its onClose must
  // reset it.
  const [isSearching, setIsSearching] = useState(false);
  return (
    <>
      <IconButton
        icon="search-outline"
        label={t('topBar.search.title')}
        onPress={() => setIsSearching(true)}
      />
      <IconButton
        icon="print-outline"
        label={t('ticket.components.actionRail.actions.reprintLast')}
        onPress={reprintLastTicket}
      />
      <ArticleSearchModal visible={isSearching} onClose={() => setIsSearching(false)} />
    </>
  );
});
