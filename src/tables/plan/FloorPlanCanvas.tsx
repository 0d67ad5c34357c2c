/*
 * Measures the space it is given, has the room's elements placed in it, and draws each as decor or
 * as a table. The size runs from onLayout through the zone state into placerElements, and the
 * poses that come back serve both for drawing and for finding what a dragged table was dropped on.
 * States and locks are looked up for each table here, so the table component gets just its own.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { normaliserCode } from '../../tickets/orders/normaliserCode';
import { EmptyState } from '../../ui/EmptyState';
import { corners } from '../../ui/theme/corners';
import { useTheme } from '../../ui/theme/useTheme';
import { useStableActions } from '../../ui/useStableActions';
import { type Cible, resoudreCible } from './depot';
import type { ElementVue } from './ElementVue';
import type { EtatTable } from './EtatTable';
import { FloorPlanDecor } from './FloorPlanDecor';
import { type Drop, FloorPlanTable } from './FloorPlanTable';
import { MARGE_PX, placerElements } from './placerElements';
import type { SalleVue } from './SalleVue';

type Props = {
  salle: SalleVue;
  elements: readonly ElementVue[];
  /**
   * Looked up by the normalised code, not by the code as the plan spells it.
   */
  etats: ReadonlyMap<string, EtatTable>;
  /**
   * Looked up by the table's name as its order spells it; the value is passed on as the table's
   * lock.
   */
  locks: ReadonlyMap<string, string>;
  serveurFiltre: string | null;
  onSelectTable: (table: string) => void;
  onLongPressTable: (codeTable: string) => void;
  onDrop: (drop: { readonly sourceCode: string; readonly cible: Cible | null }) => void;
};

/** One room, as large as the space around it allows. */
export function FloorPlanCanvas({ salle, elements, etats, locks, serveurFiltre, ...actions }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Nothing is measured before the first layout, so the size starts at zero, and the code below
  // allows for there being no plan yet.
  const [zone, setZone] = useState({ largeur: 0, hauteur: 0 });
  // Placed anew when the room, its elements or the space changes, but not when a state or a lock
  // does.
  const plan = useMemo(() => placerElements(salle, elements, zone), [salle, elements, zone]);
  const { onSelectTable, onLongPressTable, drop } = useStableActions({
    ...actions,
    // The drag ends with a point, while the caller wants a target. It is sought among the poses
    // that are on screen, or in an empty list without a plan. The caller is told even if the
    // target is null.
    drop({ sourceId, sourceCode, point }: Drop): void {
      actions.onDrop({ sourceCode, cible: resoudreCible(plan?.poses ?? [], sourceId, point) });
    },
  });

  // The outer view is the one measured. It fills the space around it whatever the room's size, so
  // drawing the plan doesn't change the measure it was made from.
  return (
    <View
      style={styles.zone}
      onLayout={({ nativeEvent: { layout } }) => setZone({ largeur: layout.width, hauteur: layout.height })}
    >
      {plan?.poses.length === 0 ? (
        <EmptyState
          icon="grid-outline"
          title={t('floorPlan.empty.noTablePosee')}
          message={t('floorPlan.empty.noTablePoseeHint')}
        />
      ) : null}
      {plan && plan.poses.length > 0 ? (
        <View style={[styles.room, { backgroundColor: colors.background, borderColor: colors.borderLight }]}>
          <View style={{ width: plan.largeur, height: plan.hauteur }}>
            {plan.poses.map(({ element, rectangle }) => {
              const pose = { element, rectangle };
              // Decor alone is set apart. A type that is neither decor nor table is drawn as a
              // table without a state.
              if (element.type === 'decor') return <FloorPlanDecor key={element.id} {...pose} />;
              const { codeTable } = element;
              const etat = element.type === 'table' ? etats.get(normaliserCode(codeTable)) : undefined;
              // The lock goes by the order's spelling if there is a state, then by the plan's
              // code. An element without either asks for the empty key.
              return (
                <FloorPlanTable
                  key={element.id}
                  {...pose}
                  etat={etat}
                  lock={locks.get(etat?.table ?? codeTable ?? '')}
                  serveurFiltre={serveurFiltre}
                  onPress={onSelectTable}
                  onLongPress={onLongPressTable}
                  onDragEnd={drop}
                />
              );
            })}
          </View>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  zone: { flex: 1, minHeight: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  room: { padding: MARGE_PX, borderRadius: corners.card, overflow: 'hidden' },
});
