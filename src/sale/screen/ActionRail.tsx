/*
 * Slides the rail open and shut by animating the width of a clipping view, and takes it off the
 * screen once it is shut. The outer component knows only whether there is a rail and at which
 * side. The tiles and their subscriptions live in Shortcuts, which is mounted only while the rail
 * is active and not folded.
 */
import { memo, useCallback, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';
import { useCatalogEditMode } from '../catalogue/edit/useCatalogEditMode';
import { CashierActionRail } from '../rail/CashierActionRail';
import { RAIL_ANIM_DUREE } from '../rail/RAIL_ANIM_DUREE';
import { RAIL_WIDTH } from '../rail/RAIL_WIDTH';
import { useActionRailConfig } from '../rail/useActionRailConfig';
import { useRailPlace } from '../rail/useRailPlace';

type Props = { isOpen: boolean; onOpenFloorPlan: () => void; onSeparer: () => void };

/** The shortcuts at the outer edge of the ticket; they slide out from behind it. */
export const ActionRail = memo(function ActionRail({ isOpen, ...openings }: Props) {
  const { active, side } = useRailPlace();
  // Made once and kept, already at its resting width, so that a rail that starts open doesn't
  // slide in.
  const [width] = useState(() => new Animated.Value(isOpen ? RAIL_WIDTH : 0));
  const [isFolded, setIsFolded] = useState(!isOpen);
  useEffect(() => {
    // Must come off before the slide, or null would be drawn while the width grows.
    if (isOpen) setIsFolded(false);
    // The width belongs to the layout, which the native driver can't animate.
    Animated.timing(width, {
      toValue: isOpen ? RAIL_WIDTH : 0,
      duration: RAIL_ANIM_DUREE,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start(({ finished }) => {
      // A slide cut short by the next one ends with finished false, so a rail reopened halfway
      // isn't folded by the closing it left behind.
      if (finished && !isOpen) setIsFolded(true);
    });
  }, [width, isOpen]);
  if (!active || isFolded) return null;
  return (
    <Animated.View
      aria-hidden={!isOpen}
      style={[
        styles.rail,
        {
          width,
          pointerEvents: isOpen ? 'auto' : 'none',
          alignItems: side === 'left' ? 'flex-end' : 'flex-start',
        },
      ]}
    >
      <Shortcuts {...openings} />
    </Animated.View>
  );
});

function Shortcuts(openings: Omit<Props, 'isOpen'>) {
  const { side, shortcuts, canConfigure, reload } = useActionRailConfig();
  const { state, dispatch } = useCatalogEditMode();
  const { active } = state;
  const toggleCatalogEdit = useCallback(
    () => dispatch({ type: active ? 'EXIT' : 'ENTER' }),
    [dispatch, active],
  );
  return (
    <CashierActionRail
      {...openings}
      side={side}
      shortcuts={shortcuts}
      canConfigure={canConfigure}
      onConfigSaved={reload}
      onToggleCatalogEdit={toggleCatalogEdit}
      catalogEditActive={active}
    />
  );
}

const styles = StyleSheet.create({ rail: { overflow: 'hidden' } });
