/*
 * Lists what the operator may put on the rail, the system actions first and then the discounts,
 * each as a row that is ticked when chosen. It keeps no selection of its own: `isChosen` answers
 * for each row while it is drawn, and a tap hands the entry to `onToggle`. The parent decides
 * whether that adds or removes it, and the next render shows the result.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../i18n/useTranslation';
import { Icon } from '../../../ui/Icon';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { selectedLook } from '../../../ui/theme/selectedLook';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import { getConfigurableSystemActions } from '../getConfigurableSystemActions';
import type { RailEntry } from '../RailEntry';
import type { RemiseDuRail } from '../RailShortcut';
import { railEntryKey } from './railEntryKey';

type Props = {
  /**
   * Passed on to the choice of configurable actions; the situation of the current cart plays no
   * part here.
   */
  takeawayEnabled: boolean;
  remises: readonly RemiseDuRail[];
  /**
   * Must compare by content, because the entries given to it are created anew on each render.
   */
  isChosen: (entry: RailEntry) => boolean;
  onToggle: (entry: RailEntry) => void;
};

/** Everything that can stand on the rail. */
export function OfferedActions({ takeawayEnabled, remises, isChosen, onToggle }: Props) {
  const { t } = useTranslation();
  // A plain function that returns an element, so both groups share the same row. The key comes
  // from the entry and holds for actions and discounts alike, as their rows are siblings in one
  // list.
  const row = (entry: RailEntry, icon: string, label: string) => (
    <OfferedRow
      key={railEntryKey(entry)}
      icon={icon}
      label={label}
      checked={isChosen(entry)}
      onPress={() => onToggle(entry)}
    />
  );
  // The discount heading is left out when there are none, so no empty group shows.
  return (
    <View style={styles.list}>
      <Group label={t('ticket.components.actionRail.config.systemGroup')} />
      {getConfigurableSystemActions({ takeawayEnabled }).map(({ id, icon, labelKey }) =>
        row({ type: 'system', action: id }, icon, t(labelKey, '')),
      )}
      {remises.length > 0 ? <Group label={t('ticket.components.actionRail.config.remisesGroup')} /> : null}
      {remises.map(({ id, libelle }) => row({ type: 'remise', remiseId: id }, 'pricetags-outline', libelle))}
    </View>
  );
}

function Group({ label }: { label: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="hint" color={colors.textSecondary}>
      {label}
    </Text>
  );
}

type RowProps = { icon: string; label: string; checked: boolean; onPress: () => void };

/**
 * Announced as a checkbox with its state, since the tap both chooses and removes. The tick and the
 * plus sign show the same state without relying on colour alone.
 */
function OfferedRow({ icon, label, checked, onPress }: RowProps) {
  const theme = useTheme();
  const { colors } = theme;
  // The selected look is taken from the theme for every row but used only when `checked`; other
  // rows keep the neutral surface.
  const { backgroundColor, ink } = selectedLook(theme);
  return (
    <Touchable
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onPress={onPress}
      style={[styles.row, { backgroundColor: checked ? backgroundColor : colors.surfaceVariant }]}
    >
      <Icon name={icon} size={22} color={checked ? ink : colors.text} />
      <Text variant="row" numberOfLines={1} style={styles.label}>
        {label}
      </Text>
      <View style={[styles.badge, { backgroundColor: checked ? colors.primary : colors.surfaceTertiary }]}>
        <Icon
          name={checked ? 'checkmark' : 'add'}
          size={18}
          color={checked ? colors.onPrimary : colors.text}
        />
      </View>
    </Touchable>
  );
}

/**
 * `label` takes the free width, which keeps the badges aligned at the end of the rows however long
 * the names are.
 */
const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.control,
  },
  label: { flex: 1 },
  badge: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
});
