import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDrag } from '../../ui/gestures/useDrag';
import { Icon } from '../../ui/Icon';
import { Touchable } from '../../ui/Touchable';
import { useTheme } from '../../ui/theme/useTheme';
import type { EtatTable } from './EtatTable';
import { elementShape } from './elementShape';
import type { ElementPose } from './placerElements';
import { TableTexts } from './TableTexts';
import { tableFill } from './tableFill';

const LONG_PRESS_MS = 450;
/** What can't be opened steps back; who holds it doesn't. */
const LOCKED = 0.45;

export type Drop = {
  readonly sourceId: string;
  readonly sourceCode: string;
  /** Where its middle was let go. */
  readonly point: { readonly x: number; readonly y: number };
};

type Props = ElementPose & {
  etat: EtatTable | undefined;
  /** The register that holds the table, if another one does. */
  lock: string | undefined;
  /** The operator whose tables alone are of interest. */
  serveurFiltre: string | null;
  /** Called with the text by which the table's order is found. */
  onPress: (table: string) => void;
  /** Called with the plan's own code. */
  onLongPress: (codeTable: string) => void;
  onDragEnd: (drop: Drop) => void;
};

/** A table of the plan: a tap opens it, a long press tells of it, and its order moves with it onto another one. */
export const FloorPlanTable = memo(function FloorPlanTable({
  element,
  rectangle,
  etat,
  lock,
  serveurFiltre,
  onPress,
  onLongPress,
  onDragEnd,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { id, codeTable } = element;
  const { x, y, largeur, hauteur } = rectangle;
  const isLocked = lock !== undefined;
  const isTaken = etat?.occupee ?? false;
  const drag = useDrag({
    isMovable: isTaken && !isLocked,
    longPressMs: LONG_PRESS_MS,
    onDrop: (way) =>
      onDragEnd({
        sourceId: id,
        sourceCode: codeTable!,
        point: { x: x + way.x + largeur / 2, y: y + way.y + hauteur / 2 },
      }),
  });

  const { backgroundColor, opacity: strength, ink } = tableFill(etat, theme);
  const isOthers = serveurFiltre !== null && isTaken && etat?.utilisateurId !== serveurFiltre;
  const opacity = isOthers ? 0.25 : 1;
  const hasSeveral = (etat?.nbTicketsEnAttente ?? 0) > 1;
  const badge = element.forme === 'rond' ? Math.max(2, 0.15 * Math.min(largeur, hauteur) - 4) : 2;
  return (
    <Touchable
      ref={drag}
      aria-label={codeTable ?? undefined}
      onPress={() => !isLocked && codeTable && onPress(etat?.table ?? codeTable)}
      onLongPress={() => codeTable && onLongPress(codeTable)}
      delayLongPress={LONG_PRESS_MS}
      style={[
        styles.table,
        elementShape(element, rectangle),
        { opacity, borderColor: colors.border },
        // Nothing shows through a table that is carried over another one.
        isTaken && { backgroundColor: colors.background },
        etat?.enAttente && { borderWidth: 2, borderColor: colors.text },
        hasSeveral && { borderWidth: 3, borderColor: colors.warning },
      ]}
      pressedStyle={{ opacity: 0.85 * opacity }}
    >
      <View style={[StyleSheet.absoluteFill, { backgroundColor, opacity: isLocked ? LOCKED : strength }]} />
      <TableTexts
        codeTable={codeTable}
        rectangle={rectangle}
        etat={etat}
        lock={lock}
        ink={ink ?? colors.text}
        lockedOpacity={LOCKED}
      />
      {hasSeveral ? (
        <Icon
          library="MaterialDesignIcons"
          name="alert-circle"
          size={14}
          color={colors.warning}
          style={[styles.badge, { top: badge, right: badge }]}
        />
      ) : null}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  table: {
    zIndex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: StyleSheet.hairlineWidth,
  },
  badge: { position: 'absolute' },
});
