/*
 * Shows the rail being configured: locked rows for the pinned actions, then the operator's entries
 * in a list that can be reordered. It holds no state; a new order or a removal goes to the parent,
 * which passes the changed entries back. Entries that cannot be used at present remain visible
 * here, unlike on the rail itself, so that the operator can still move or remove them.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../i18n/useTranslation';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { LabelWithHint } from '../../../ui/LabelWithHint';
import { ReorderableList } from '../../../ui/reorder/ReorderableList';
import { Text } from '../../../ui/Text';
import { corners } from '../../../ui/theme/corners';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import type { RailEntry } from '../RailEntry';
import type { RemiseDuRail } from '../RailShortcut';
import { SYSTEM_ACTION_BY_ID } from '../SYSTEM_ACTION_BY_ID';
import { SYSTEM_ACTIONS } from '../SYSTEM_ACTIONS';
import { railEntryKey } from './railEntryKey';

type Props = {
  /**
   * The order here is the order in which the rail shows its tiles.
   */
  entries: readonly RailEntry[];
  takeawayEnabled: boolean;
  /**
   * Serves only to name the discounts; an entry may refer to one that is not in it.
   */
  remisesById: ReadonlyMap<string, RemiseDuRail>;
  /** Whether cash sessions are used here. */
  hasFloat: boolean;
  /**
   * Receives the complete list in its new order, not the move that was made.
   */
  onReorder: (entries: readonly RailEntry[]) => void;
  onRemove: (entry: RailEntry) => void;
};

/** The rail as it will be: what always stands there, and what the operator has chosen, in order. */
export function ChosenActions({
  entries,
  takeawayEnabled,
  remisesById,
  hasFloat,
  onReorder,
  onRemove,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();

  // Draws the content of one row, whatever its type; the list around it provides the reordering.
  function renderEntry(entry: RailEntry) {
    const action = entry.type === 'system' ? SYSTEM_ACTION_BY_ID.get(entry.action) : undefined;
    // Falls back to the raw id when the discount or the action is not found, so that such a row
    // can still be told apart and removed. A discount `r2` missing from the map is shown as "r2".
    const label =
      entry.type === 'remise'
        ? (remisesById.get(entry.remiseId)?.libelle ?? entry.remiseId)
        : action
          ? t(action.labelKey, '')
          : entry.action;
    // An unknown action gets a neutral outline in place of its own icon.
    const icon = entry.type === 'remise' ? 'pricetags-outline' : (action?.icon ?? 'ellipse-outline');
    // Takeaway is the only need checked here, because it is a setting of the register. Needs such
    // as a table or items depend on the cart of the moment and say nothing about the
    // configuration. With takeaway off, the order type row is dimmed and explained but keeps its
    // place.
    const isMissing = Boolean(action?.needsTakeaway) && !takeawayEnabled;
    const ink = isMissing ? colors.textSecondary : colors.text;
    // The remove button is left out of the dimming, since it works on an unavailable entry too.
    return (
      <>
        <Icon name={icon} size={22} color={ink} style={isMissing && styles.missing} />
        <View style={[styles.texts, isMissing && styles.missing]}>
          <Text variant="row" numberOfLines={1} color={ink}>
            {label}
          </Text>
          {isMissing ? (
            <Text variant="hint" color={ink}>
              {t('ticket.components.actionRail.config.unavailableTakeaway')}
            </Text>
          ) : null}
        </View>
        <IconButton
          icon="close"
          size={20}
          hitSlop={6}
          label={t('ticket.components.actionRail.config.remove')}
          onPress={() => onRemove(entry)}
        />
      </>
    );
  }

  // A pinned action that needs cash sessions is listed only when `hasFloat` is true; other pinned
  // actions would be listed regardless. These rows stand outside the reorderable list and have no
  // remove button, so they cannot be changed. On the rail they come after the configured tiles,
  // although they are listed first here.
  return (
    <View style={styles.list}>
      {SYSTEM_ACTIONS.filter(({ pinned, needsCashSession }) => pinned && (hasFloat || !needsCashSession)).map(
        ({ id, icon, labelKey }) => (
          <View key={id} style={[styles.pinned, { borderColor: colors.border }]}>
            <View style={styles.lock}>
              <Icon name="lock-closed-outline" size={20} color={colors.textSecondary} />
            </View>
            <Icon name={icon} size={22} color={colors.text} />
            <LabelWithHint
              label={t(labelKey, '')}
              hint={t('cashSession.settings.pinnedNote')}
              numberOfLines={1}
              style={styles.texts}
            />
          </View>
        ),
      )}
      {entries.length === 0 ? (
        <View style={[styles.well, { borderColor: colors.border }]}>
          <Icon name="add-circle-outline" size={28} color={colors.textSecondary} />
          <Text color={colors.textSecondary}>{t('ticket.components.actionRail.config.emptyTile')}</Text>
        </View>
      ) : (
        <ReorderableList
          items={entries}
          keyOf={railEntryKey}
          renderItem={renderEntry}
          onReorder={onReorder}
          handleLabel={t('ticket.components.actionRail.config.pinnedHint')}
        />
      )}
    </View>
  );
}

/**
 * `lock` has a fixed width, so the icons of the pinned rows line up with one another. `minWidth:
 * 0` lets a long label shrink and be cut instead of pushing out the remove button.
 */
const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  pinned: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: spacing.snug,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: corners.control,
  },
  lock: { width: 48, alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, paddingVertical: spacing.sm, paddingLeft: spacing.snug },
  missing: { opacity: 0.55 },
  well: {
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderRadius: corners.control,
  },
});
