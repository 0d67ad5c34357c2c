/*
 * Edits what an article sends to production and the option groups it offers. The text goes into
 * the form through change, while the groups go through groupes, which keeps its own list and does
 * not wait for the form to be saved. That list holds ids, so the tab looks each one up among the
 * remembered groups to draw its row. The dialog for adding groups gets the same two lists and
 * hands back the ids that were ticked.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';
import { IconButton } from '../../ui/IconButton';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { TextField } from '../../ui/TextField';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { groupesOptions } from '../groupesOptions';
import type { TabProps } from './ArticleModal';
import { SelectGroupesModal } from './SelectGroupesModal';
import type { useOfferedGroups } from './useOfferedGroups';

/**
 * The result of useOfferedGroups comes in from the parent, so the tab holds no copy of the list
 * and calls no store itself.
 */
type Props = TabProps & { groupes: ReturnType<typeof useOfferedGroups> };

/**
 * With isCaisse the production text is left out and the groups stay. In a row's hint a choixMax of
 * 0 reads as no limit: choixMin 1 and choixMax 0 give "1-∞", and choixMax 3 gives "1-3".
 */
export function ProductionTab({ form, change, isCaisse, groupes }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isChoosing, setIsChoosing] = useState(false);
  const all = useRemembered(groupesOptions);
  // Goes from the ids to the groups and not the other way round, so the rows stand in the
  // article's order and not in that of the remembered list. An id that no remembered group has
  // draws no row.
  const offered = groupes.ids.map((id) => all.find((groupe) => groupe.id === id)).filter((one) => !!one);
  return (
    <>
      {isCaisse ? null : (
        <TextField
          label={t('ticket.components.articleModal.labelTexteProduction')}
          placeholder={t('ticket.components.articleModal.placeholderTexteProduction')}
          hint={t('ticket.components.articleModal.helperTexteProduction')}
          value={form.libelleProduction}
          onChangeText={(libelleProduction) => change({ libelleProduction })}
        />
      )}
      <LabelWithHint
        label={t('ticket.components.articleModal.labelGroupesOptions')}
        hint={t('ticket.components.articleModal.helperGroupesOptions')}
      />
      {offered.length === 0 ? (
        <EmptyState
          icon="options-outline"
          title={t('ticket.components.articleModal.noGroupes')}
          message={t('ticket.components.articleModal.noGroupesHelper')}
        />
      ) : null}
      {offered.map(({ id, libelle, choixMin, choixMax, optionCount, actif }, place) => (
        <View key={id} style={[styles.row, { backgroundColor: colors.surfaceVariant }]}>
          <LabelWithHint
            style={styles.label}
            label={libelle}
            isInactive={!actif}
            hint={`${choixMin}-${choixMax || '∞'} ${t('ticket.components.articleModal.choix')} • ${optionCount} ${t('ticket.components.articleModal.options')}`}
          />
          {place > 0 ? (
            <IconButton
              icon="chevron-up"
              label={t('common.moveUp')}
              onPress={() => groupes.move(place, place - 1)}
            />
          ) : null}
          {place < offered.length - 1 ? (
            <IconButton
              icon="chevron-down"
              label={t('common.moveDown')}
              onPress={() => groupes.move(place, place + 1)}
            />
          ) : null}
          <IconButton
            icon="close"
            label={t('ticket.components.articleModal.retirerGroupe')}
            onPress={() => groupes.remove(id)}
          />
        </View>
      ))}
      <Button
        variant="surface"
        icon="add"
        title={t('ticket.components.articleModal.ajouterGroupes')}
        onPress={() => setIsChoosing(true)}
      />
      {isChoosing ? (
        <SelectGroupesModal
          groupesDisponibles={all}
          groupesDejaLies={groupes.ids}
          onSelect={(ids) => {
            // Nothing is awaited here: for a stored article the dialog closes while the links may
            // still be on their way to the store.
            groupes.add(ids);
            setIsChoosing(false);
          }}
          onClose={() => setIsChoosing(false)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingLeft: spacing.snug,
    borderRadius: corners.control,
  },
  label: { flex: 1, paddingVertical: spacing.sm },
});
