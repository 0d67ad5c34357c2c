/*
 * Shows a terminal icon with a coloured dot for its state, and opens the control modal when
 * pressed. State comes from useTerminal, which polls it; the modal reports changes back through
 * setState, so the dot needn't wait for the next poll.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { TpeControlModal } from '../../terminals/control/TpeControlModal';
import { Icon } from '../../ui/Icon';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { useTheme } from '../../ui/theme/useTheme';
import { useTerminal } from './useTerminal';

/**
 * Keyed by terminal state. Ready and connected share a colour, so only the spoken label tells them
 * apart.
 */
const LOOKS = {
  pret: { color: '#2ecc71', text: 'topBar.tpeStatus.ready' },
  connecte: { color: '#2ecc71', text: 'topBar.tpeStatus.connected' },
  deconnecte: { color: '#e74c3c', text: 'topBar.tpeStatus.disconnected' },
  inconnu: { color: '#f39c12', text: 'topBar.tpeStatus.unknown' },
} as const;

/** Shows whether cards can be taken, and opens the terminal's controls. Nothing where no terminal is used. */
export const TerminalChip = memo(function TerminalChip() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { terminal, setState } = useTerminal();
  const [isOpen, setIsOpen] = useState(false);
  // Has to stay below the hooks, which React needs to run in the same order on each render.
  if (!terminal) return null;
  // Without a known state there is no look: the dot is left out and the label is the bare title.
  const look = terminal.state && LOOKS[terminal.state];
  const title = t('modals.tpeControl.title');
  return (
    <>
      <Touchable
        aria-label={look ? labelled(title, t(look.text)) : title}
        onPress={() => setIsOpen(true)}
        style={styles.chip}
        pressedStyle={{ backgroundColor: colors.surfaceTertiary }}
      >
        <Icon name="hardware-chip-outline" color={colors.text} />
        {look ? (
          <View style={[styles.state, { backgroundColor: look.color, borderColor: colors.surface }]} />
        ) : null}
      </Touchable>
      <TpeControlModal
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        tpeModel={terminal.tpeModel}
        onStatusChange={setState}
      />
    </>
  );
});

/**
 * The dot's border has the colour of the surface and sets it off from the icon. Of its 12 points,
 * 2 go to the border on either side, which leaves 8 coloured.
 */
const styles = StyleSheet.create({
  chip: {
    width: 44,
    height: 44,
    borderRadius: corners.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
  state: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 12,
    height: 12,
    borderRadius: corners.round,
    borderWidth: 2,
  },
});
