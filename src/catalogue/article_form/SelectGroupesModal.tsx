/*
 * Lets the user tick several option groups and hands their ids back in one go. The groups given
 * are narrowed twice: first to those not yet linked, then to those that match the search. Ticks
 * are kept as a set of ids apart from both lists, so what is confirmed is worked out from the
 * unlinked groups and not from the rows on show. Nothing is stored here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { EmptyState } from '../../ui/EmptyState';
import { SearchField } from '../../ui/SearchField';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { CheckRow } from '../CheckRow';
import type { GroupeChoice } from '../groupesOptions';

type Props = {
  /**
   * May hold the linked groups too: the dialog takes them out itself by groupesDejaLies.
   */
  groupesDisponibles: readonly GroupeChoice[];
  /** The ids of those that can't be chosen any more. */
  groupesDejaLies: readonly string[];
  /** Gets the ids of all that are ticked, in the order of the list. */
  onSelect: (ids: readonly string[]) => void;
  /**
   * Called on cancelling and by the dialog's own closing, but not after onSelect, so whoever
   * handles onSelect has to close the dialog as well.
   */
  onClose: () => void;
};

/** Chooses several option groups at once. The caller draws it only while it is open, and closes it. */
export function SelectGroupesModal({ groupesDisponibles, groupesDejaLies, onSelect, onClose }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [search, setSearch] = useState('');
  // Starts empty at each mount, so ticks from an earlier opening don't come back as long as the
  // caller removes the dialog on closing.
  const [ticked, setTicked] = useState<ReadonlySet<string>>(new Set());
  // The base for both the rows and the confirmed ids. A group that gets linked while the dialog is
  // open drops out here, and its tick no longer counts.
  const free = groupesDisponibles.filter(({ id }) => !groupesDejaLies.includes(id));
  const listed = free.filter(({ libelle }) => matchesSearch(search, libelle));
  // A search hides what was ticked before it, and takes nothing of it away.
  const chosen = free.map(({ id }) => id).filter((id) => ticked.has(id));

  // Works on a copy, because React compares state by identity: changing the set in place and
  // setting it again would draw nothing new.
  function toggle(id: string): void {
    const next = new Set(ticked);
    // Set.delete tells whether the id was there, so one call both tests and unticks. With a and b
    // ticked, toggling a leaves b; toggling a again finds nothing to delete and adds it.
    if (!next.delete(id)) next.add(id);
    setTicked(next);
  }

  // The two bulk buttons reach differently far. Selecting all adds the rows on show to the ticks
  // there are, while deselecting clears the hidden ones too: with 1 tick hidden by a search that
  // lists 2 others, the first gives 3 and the second 0. The empty state also depends on the
  // search, telling "nothing matches" from "nothing left to link".
  return (
    <Dialog
      visible
      title={t('ticket.components.selectGroupesModal.title')}
      width={700}
      share={0.94}
      closeOnBackdrop={false}
      onClose={onClose}
      actions={
        <AnswerButtons
          cancel={t('common.cancel')}
          onCancel={onClose}
          confirm={t('ticket.components.selectGroupesModal.addSelection')}
          onConfirm={() => onSelect(chosen)}
          disabled={chosen.length === 0}
        />
      }
    >
      <SearchField
        placeholder={t('ticket.components.selectGroupesModal.searchPlaceholder')}
        aria-label={t('common.search')}
        spellCheck={false}
        value={search}
        onChangeText={setSearch}
      />
      <View style={styles.selection}>
        <Text variant="hint" color={colors.textSecondary} style={styles.count}>
          {t('ticket.components.selectGroupesModal.selectedCount', { count: chosen.length })}
        </Text>
        <Button
          size="sm"
          variant="ghost"
          title={t('common.selectAll')}
          onPress={() => setTicked(new Set([...ticked, ...listed.map(({ id }) => id)]))}
        />
        <Button
          size="sm"
          variant="ghost"
          title={t('common.deselectAll')}
          onPress={() => setTicked(new Set())}
        />
      </View>
      {listed.map(({ id, libelle, choixMin, choixMax, optionCount, actif }) => (
        <CheckRow
          key={id}
          label={libelle}
          isInactive={!actif}
          hint={t('ticket.components.selectGroupesModal.choixRange', {
            min: choixMin,
            max: choixMax || '∞',
            count: optionCount,
          })}
          isChecked={ticked.has(id)}
          onPress={() => toggle(id)}
        />
      ))}
      {listed.length === 0 ? (
        <EmptyState
          icon="options-outline"
          title={t(
            search
              ? 'ticket.components.selectGroupesModal.notFound'
              : 'ticket.components.selectGroupesModal.noneAvailable',
          )}
          message={t(
            search
              ? 'ticket.components.selectGroupesModal.tryOtherKeywords'
              : 'ticket.components.selectGroupesModal.createFirst',
          )}
        />
      ) : null}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  selection: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', paddingVertical: spacing.sm },
  count: { flexGrow: 1 },
});
