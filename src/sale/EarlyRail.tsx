/*
 * Draws a column of tiles from the shortcuts it is given and runs the handler that belongs to the
 * pressed one. A tile's `action` is looked up in a table built on each render: two entries raise a
 * flag kept here, the others go straight to a hook's function or to the parent's callback. Both
 * dialogs stay mounted beside the tiles and follow their flag through `visible`, and each lowers
 * its own flag on closing.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CashSessionDialog } from '../cash_session/CashSessionDialog';
import { useTranslation } from '../i18n/useTranslation';
import { useReprintLastTicket } from '../printing/useReprintLastTicket';
import { useCashierActions } from '../ticket_panel/useCashierActions';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { useTheme } from '../ui/theme/useTheme';
import { RAIL_WIDTH } from './rail/RAIL_WIDTH';
import type { RailShortcut } from './rail/RailShortcut';
import { ArticleSearchModal } from './search/ArticleSearchModal';

type Props = { shortcuts: readonly RailShortcut[]; onOpenFloorPlan: () => void };

/** The tiles of the action rail that have something to do already. The whole rail will take this one's place. */
export const EarlyRail = memo(function EarlyRail({ shortcuts, onOpenFloorPlan }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const reprintLastTicket = useReprintLastTicket();
  const { openDrawer } = useCashierActions();
  const [isSearching, setIsSearching] = useState(false);
  const [isCashSessionShown, setIsCashSessionShown] = useState(false);
  // The keys must match `tile.action` to the letter. A system shortcut is drawn only if it finds
  // an entry here, so adding a key makes its tile appear, while an action without one is left out
  // silently.
  const actions: Record<string, () => void> = {
    search: () => setIsSearching(true),
    reprint_last: reprintLastTicket,
    floor_plan: onOpenFloorPlan,
    open_drawer: openDrawer,
    cash_session: () => setIsCashSessionShown(true),
  };
  return (
    <View style={[styles.rail, { backgroundColor: colors.surface }]}>
      {shortcuts.map((tile) =>
        tile.kind === 'system' && actions[tile.action] ? (
          <Touchable key={tile.key} onPress={actions[tile.action]} style={styles.tile}>
            <Icon name={tile.icon} color={colors.text} />
            <Text variant="caption" style={styles.label}>
              {t(tile.labelKey, '')}
            </Text>
          </Touchable>
        ) : null,
      )}
      <ArticleSearchModal visible={isSearching} onClose={() => setIsSearching(false)} />
      <CashSessionDialog visible={isCashSessionShown} onClose={() => setIsCashSessionShown(false)} />
    </View>
  );
});

const styles = StyleSheet.create({
  rail: { flex: 1, width: RAIL_WIDTH, padding: 8, gap: 8 },
  tile: { minHeight: 76, alignItems: 'center', justifyContent: 'center', gap: 6, borderRadius: 12 },
  label: { textAlign: 'center' },
});
