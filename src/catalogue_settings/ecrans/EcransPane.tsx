/*
 * Shows the screens as a column in which one can be selected, edited, removed or dragged to
 * another place. It keeps no state: the selected id comes from the caller, and each act goes back
 * through onSelect or the actions of useEcranDialogs. The same EcranRow draws each entry, with a
 * colour that the pane works out for it.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { STANDARD_COLORS } from '../../ui/colors/STANDARD_COLORS';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { ReorderableList } from '../../ui/reorder/ReorderableList';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { ColorMark } from './ColorMark';
import type { EcranEntry } from './layoutReads';
import type { EcranActions } from './useEcranDialogs';

type Props = EcranActions & {
  ecrans: readonly EcranEntry[];
  /**
   * Null while no screen is selected; then no row is marked.
   */
  selectedId: string | null;
  onSelect: (id: string) => void;
};

/** The screens, beside the buttons of the selected one. */
export function EcransPane({ ecrans, selectedId, onSelect, ...actions }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The pane takes a fifth of the window but at least the 300 of its style: a window of 1000 would
  // give 200 and so gets 300, one of 1920 gives 384.
  const { width } = useWindow();
  const { add, edit, remove, reorder } = actions;
  // A screen without a colour of its own borrows one from STANDARD_COLORS by its place in the
  // list, starting over at the end: with ten colours the eleventh screen would have the first
  // again. Such a borrowed colour isn't saved, and it changes when the screen is moved.
  return (
    <View style={[styles.pane, { width: width / 5, borderColor: colors.border }]}>
      <SettingsScreenHeader
        title={t('settings.ecrans.sidebar.title')}
        subtitle={t('settings.ecrans.sidebar.subtitle')}
        rightAction={
          // Without any screen a larger button stands beside.
          ecrans.length > 0 ? (
            <IconButton icon="add" label={t('modals.addEcran.titleAdd')} onPress={add} />
          ) : null
        }
        showCatalogLock
      />
      <ScrollView contentContainerStyle={styles.list}>
        <ReorderableList
          items={ecrans}
          keyOf={({ id }) => id}
          onReorder={reorder}
          renderItem={(ecran) => (
            <EcranRow
              ecran={ecran}
              color={ecran.couleur || STANDARD_COLORS[ecrans.indexOf(ecran) % STANDARD_COLORS.length]!}
              isSelected={ecran.id === selectedId}
              onPress={() => onSelect(ecran.id)}
              onEdit={() => edit(ecran)}
              onDelete={() => remove(ecran)}
            />
          )}
        />
      </ScrollView>
    </View>
  );
}

type RowProps = {
  ecran: EcranEntry;
  color: string;
  isSelected: boolean;
  onPress: () => void;
  onEdit: () => void;
  onDelete: () => void;
};

/**
 * The edit and delete buttons stand beside the touchable part and not inside it, so that a press
 * on them doesn't select the screen as well.
 */
function EcranRow({ ecran, color, isSelected, onPress, onEdit, onDelete }: RowProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const { colors } = theme;
  // The ink is split off because the rest is laid on the row as its style, and a view has no such
  // property.
  const { ink, ...look } = selectedLook(theme);
  const { nomEcran, boutonsCount } = ecran;
  return (
    <View style={[styles.row, isSelected && look]}>
      <Touchable aria-current={isSelected} onPress={onPress} style={styles.main}>
        <ColorMark color={color} />
        <LabelWithHint
          label={nomEcran}
          hint={t('settings.ecrans.header.buttonCount', { count: boutonsCount })}
          numberOfLines={1}
          style={styles.texts}
        />
        <Icon name="reorder-three-outline" size={20} color={colors.textTertiary} />
      </Touchable>
      <IconButton
        icon="create-outline"
        size={20}
        label={labelled(t('common.edit'), nomEcran)}
        onPress={onEdit}
      />
      <IconButton
        icon="trash-outline"
        size={20}
        color={colors.error}
        label={labelled(t('common.delete'), nomEcran)}
        onPress={onDelete}
      />
    </View>
  );
}

/**
 * Each row has a border from the start, transparent until the selected look is laid over it, so
 * that its width is already reserved. The minWidth of 0 on the main part and the texts lets a long
 * name shrink to its one line instead of pushing the icons out.
 */
const styles = StyleSheet.create({
  pane: { minWidth: 300, borderRightWidth: 1 },
  list: { padding: spacing.sm },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    borderRadius: corners.control,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  main: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.snug,
  },
  texts: { flex: 1, minWidth: 0 },
});
