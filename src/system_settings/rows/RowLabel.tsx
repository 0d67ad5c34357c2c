/*
 * Draws the title of a setting with its explanation, placed by the width of the window. On a wide
 * page the description goes to LabelWithHint as its hint; on a narrow one the hint is left out and
 * a button opens the same text in a dialog. Without a description neither appears.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { IconButton } from '../../ui/IconButton';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { useTheme } from '../../ui/theme/useTheme';
import { useTabletPage } from './useTabletPage';

type Props = { title: string; description?: string; style?: StyleProp<ViewStyle> };

/** What a setting is about. A phone keeps the explanation behind a sign that opens it. */
export function RowLabel({ title, description, style }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const isTablet = useTabletPage();
  // Doesn't depend on the width: if the window grows past 768 while the dialog is open, the button
  // goes but the dialog stays until it is closed.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View style={[styles.row, style]}>
      <LabelWithHint label={title} hint={isTablet ? description : undefined} style={styles.texts} />
      {description && !isTablet ? (
        <IconButton
          icon="information-circle-outline"
          label={labelled(t('common.info'), title)}
          size={20}
          color={colors.primary}
          onPress={() => setIsOpen(true)}
          style={styles.sign}
        />
      ) : null}
      {isOpen ? (
        <ConfirmationDialog
          visible
          title={title}
          message={description}
          messageAlign="left"
          icon="information-circle-outline"
          showCancel={false}
          confirmText={t('common.ok')}
          onClose={() => setIsOpen(false)}
        />
      ) : null}
    </View>
  );
}

/**
 * ToggleRow lays its switch behind this row and needs these pointerEvents: without them a press on
 * the title would not reach the switch.
 */
const styles = StyleSheet.create({
  // Presses on the texts are for what lies behind them.
  row: { flexDirection: 'row', alignItems: 'center', pointerEvents: 'box-none' },
  texts: { flexShrink: 1, pointerEvents: 'none' },
  sign: { flexShrink: 0, marginVertical: -8 },
});
