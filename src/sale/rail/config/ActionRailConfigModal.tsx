/*
 * Lets the operator pick the rail's tiles in one pane and order or remove them in the other.
 * Opening it takes a snapshot of the rail's data; both panes then work on one local list of
 * entries, and saving serializes that list into the setting. The left pane toggles entries and the
 * right one reorders and removes them, so a change in either shows at once in both.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { saveRealmConfig } from '../../../data/saveRealmConfig';
import { useTranslation } from '../../../i18n/useTranslation';
import { Dialog } from '../../../ui/Dialog';
import { AnswerButtons } from '../../../ui/dialog_parts/AnswerButtons';
import { Text } from '../../../ui/Text';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import { useChange } from '../../../ui/useChange';
import { useWindow } from '../../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../../ui/window/getDialogPanelMaxHeight';
import { getDialogScrollChromeReserve } from '../../../ui/window/getDialogScrollChromeReserve';
import type { RailEntry } from '../RailEntry';
import { railData } from '../railData';
import { serializeRailConfig } from '../serializeRailConfig';
import { ChosenActions } from './ChosenActions';
import { OfferedActions } from './OfferedActions';
import { railEntryKey } from './railEntryKey';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** `onClose` follows. */
  onSaved?: () => void;
};

/** Chooses the tiles of the action rail and their order. Nothing is stored before it is saved. */
export function ActionRailConfigModal({ visible, ...others }: Props) {
  // The inner component mounts on opening and unmounts on closing. That discards unsaved choices
  // and makes each opening read the stored rail afresh.
  return visible ? <OpenRailConfig {...others} /> : null;
}

function OpenRailConfig({ onClose, onSaved }: Omit<Props, 'visible'>) {
  const { t } = useTranslation();
  const { change } = useChange();
  const { width, height } = useWindow();
  // `railData` is passed as the initialiser, not called here, so it is read on mount and not on
  // every render. Discounts or settings that change while the dialog is open do not show in it.
  const [{ takeawayEnabled, remisesById, cashDrawerMode, entries: stored }] = useState(railData);
  // The draft. Cancelling simply drops it.
  const [entries, setEntries] = useState(stored);
  // The room left for the panes once the dialog's own parts are subtracted, but at least 260: a
  // limit of 700 with a reserve of 200 gives 500, while 400 with 200 would give 200 and is raised
  // to 260. The height must be fixed because the dialog itself does not scroll; each pane scrolls
  // inside it.
  const paneHeight = Math.max(
    260,
    getDialogPanelMaxHeight(height, width) - getDialogScrollChromeReserve(width, height),
  );

  // Compares by key and not by reference, since the offered rows build a new entry object on each
  // render and would never be identical to the chosen ones.
  const isSame = (entry: RailEntry) => (other: RailEntry) => railEntryKey(other) === railEntryKey(entry);
  // Filters out every entry with the same key, so a choice stored twice goes in one tap.
  const remove = (entry: RailEntry) =>
    setEntries((chosen) => chosen.filter((other) => !isSame(entry)(other)));

  // Writes the whole list in its current order, replacing the setting, even when nothing was
  // changed.
  function save(): void {
    void change(() => saveRealmConfig('cashier_action_rail', serializeRailConfig(entries)), {
      onDone: () => {
        // The caller hears of the save before the dialog closes. Both happen only in `onDone`; the
        // failure settings do not close the dialog, so the draft stays there for another try.
        onSaved?.();
        onClose();
      },
      failure: t('common.error'),
      log: "Enregistrement du rail d'actions impossible:",
    });
  }

  // A tap on the backdrop does not close the dialog, which would lose the draft.
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('ticket.components.actionRail.config.title')}
      width={760}
      share={0.94}
      closeOnBackdrop={false}
      scrolls={false}
      actions={
        <AnswerButtons
          cancel={t('common.cancel')}
          onCancel={onClose}
          confirm={t('ticket.components.actionRail.config.save')}
          onConfirm={save}
        />
      }
    >
      <View style={[styles.panes, { height: paneHeight }]}>
        <Pane
          title={t('ticket.components.actionRail.config.catalogue')}
          hint={t('ticket.components.actionRail.config.catalogueHint')}
        >
          <OfferedActions
            takeawayEnabled={takeawayEnabled}
            remises={[...remisesById.values()]}
            isChosen={(entry) => entries.some(isSame(entry))}
            onToggle={(entry) =>
              entries.some(isSame(entry)) ? remove(entry) : setEntries([...entries, entry])
            }
          />
        </Pane>
        <Pane
          title={t('ticket.components.actionRail.config.pinned')}
          hint={t('ticket.components.actionRail.config.pinnedHint')}
        >
          <ChosenActions
            entries={entries}
            takeawayEnabled={takeawayEnabled}
            remisesById={remisesById}
            hasFloat={cashDrawerMode !== 'desactive'}
            onReorder={setEntries}
            onRemove={remove}
          />
        </Pane>
      </View>
    </Dialog>
  );
}

/**
 * One titled column with its own scrolling, so that a long catalogue does not move the chosen list
 * beside it.
 */
function Pane({ title, hint, children }: { title: string; hint: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={styles.pane}>
      <Text role="heading" variant="row" style={styles.title}>
        {title}
      </Text>
      <Text variant="hint" color={colors.textSecondary}>
        {hint}
      </Text>
      <ScrollView style={styles.scrolling} contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  panes: {
    flexShrink: 1,
    flexDirection: 'row',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    minHeight: 0,
  },
  pane: { flex: 1, minWidth: 0 },
  title: { textTransform: 'uppercase' },
  scrolling: { flex: 1, marginTop: spacing.sm },
  content: { paddingBottom: spacing.md },
});
