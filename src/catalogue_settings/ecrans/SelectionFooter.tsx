/*
 * Draws the bar under the tiles while buttons are being selected: select all or none, recolour,
 * delete, and leave the mode. The selection belongs to the caller; the bar reads selectedIds and
 * changes them by passing onChange a function from the old state to the new. Recolouring and
 * deleting pass through guardWrite twice, when the dialog is asked for and again when it is
 * confirmed, because the catalogue can become locked in between. Failures are told through the
 * same message dialog that asks before a deletion.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BoutonEcranService } from '../../catalogue/BoutonEcranService';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useChange } from '../../ui/useChange';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { ColorPickerModal } from './ColorPickerModal';
import type { LayoutOptions } from './layoutOptions';
import type { LevelTile } from './layoutReads';
import { type LayoutState, select, toggleEditMode } from './layoutState';
import { layoutWrites } from './layoutWrites';

type Props = {
  /**
   * The tiles of the level shown. They serve only to select all, which replaces the selection and
   * so drops what was selected on other levels.
   */
  tiles: readonly LevelTile[];
  options: LayoutOptions;
  state: LayoutState;
  onChange: (change: (state: LayoutState) => LayoutState) => void;
};

/** What can be done with the selected buttons; some may stand on other levels and screens. */
export function SelectionFooter({ tiles, options, state: { selectedIds }, onChange }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const messages = useMessageDialog();
  // Errors go to messages, so messages.messageDialog has to stay in what is drawn below.
  const { change } = useChange(messages);
  const [picksColor, setPicksColor] = useState(false);
  // Counts the whole selection, including buttons that aren't on the level shown.
  const count = selectedIds.size;
  const disabled = count === 0 || isLocked;

  // The selection is kept afterwards, so another colour can be tried on the same buttons. Only the
  // selected buttons change, not what a selected folder holds.
  const changeSelectedButtonsColor = (couleur: string) =>
    guardWrite(() =>
      change(() => layoutWrites.changeColor(selectedIds, couleur), {
        failure: t('settings.boutonsManage.error.changeColor'),
        log: 'Erreur lors du changement de couleur:',
      }),
    );

  // The count told includes what the selected folders hold: two selected folders, one of them with
  // a button inside, make 3. The count and the deletion use the same selectedIds, those of the
  // render in which the dialog was asked for.
  const deleteSelectedButtons = () =>
    messages.showMessage({
      title: t('settings.ecrans.dialogs.deleteButtons.title'),
      message: t('settings.ecrans.dialogs.deleteButtons.message', {
        count: BoutonEcranService.countCascade([...selectedIds]),
      }),
      icon: 'trash-outline',
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      onConfirm: () =>
        guardWrite(() =>
          change(() => BoutonEcranService.deleteButtonsCascade([...selectedIds]), {
            // The deleted ids would otherwise stay selected and be counted. It is done only after
            // success, so a failed deletion keeps the selection for another try.
            onDone: () => onChange((state) => select(state, [])),
            failure: t('settings.boutonsManage.error.deleteButtons'),
            log: 'Erreur lors de la suppression des boutons:',
          }),
        ),
    });

  // The check mark isn't disabled by a lock or an empty selection, so the mode can always be left;
  // toggleEditMode empties the selection as well. The colour picker is mounted only while it is
  // open and so starts afresh each time.
  return (
    <View style={[styles.footer, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <Button
        variant="surface"
        title={t('settings.ecrans.footer.selectAll')}
        onPress={() =>
          onChange((state) =>
            select(
              state,
              tiles.map(({ id }) => id),
            ),
          )
        }
      />
      <Button
        variant="surface"
        title={t('settings.ecrans.footer.selectNone')}
        onPress={() => onChange((state) => select(state, []))}
      />
      <View style={styles.selection}>
        <Text variant="bodySmall" numberOfLines={2} style={styles.count}>
          {options.countSelected(t, count)}
        </Text>
        <IconButton
          icon="color-palette-outline"
          label={t('settings.ecrans.colorPicker.title')}
          disabled={disabled}
          onPress={() => guardWrite(() => setPicksColor(true))}
        />
        <IconButton
          icon="trash-outline"
          color={colors.error}
          label={t('common.delete')}
          disabled={disabled}
          onPress={() => guardWrite(deleteSelectedButtons)}
        />
        <IconButton
          icon="checkmark"
          color={colors.success}
          label={t('modals.reorderBoutons.buttons.done')}
          onPress={() => onChange(toggleEditMode)}
        />
      </View>
      {picksColor ? (
        <ColorPickerModal
          title={t('settings.ecrans.colorPicker.title')}
          onConfirm={changeSelectedButtonsColor}
          onClose={() => setPicksColor(false)}
        />
      ) : null}
      {messages.messageDialog}
    </View>
  );
}

/**
 * The selection group asks for 250 and grows. Where the two buttons leave less than that, it wraps
 * onto the next line and fills it.
 */
const styles = StyleSheet.create({
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.snug,
    borderTopWidth: 1,
  },
  // On a phone a row of its own.
  selection: { flexGrow: 1, flexBasis: 250, flexDirection: 'row', alignItems: 'center' },
  count: { flex: 1, paddingRight: spacing.sm, textAlign: 'right' },
});
