/*
 * Shows the floor plan in a dialog, either as a drawn room or as an overview of the tables, with
 * the codes that are off the plan beside or below it. `useFloorPlanData` supplies the rooms,
 * states and locks, which go down to the views; presses come back through `select`, long presses
 * through `detail` and drops through `useDepot`. The outer component keeps the chosen room, while
 * the inner one exists only as long as the dialog is visible.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cartOperation } from '../../cart/operation/cartOperation';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { readSetting } from '../../data/settings/readSetting';
import { useTranslation } from '../../i18n/useTranslation';
import { normaliserCode } from '../../tickets/orders/normaliserCode';
import { Dialog } from '../../ui/Dialog';
import { Tabs } from '../../ui/Tabs';
import { spacing } from '../../ui/theme/spacing';
import { useStableActions } from '../../ui/useStableActions';
import { useWindow } from '../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../ui/window/getDialogPanelMaxHeight';
import { FloorPlanCanvas } from '../plan/FloorPlanCanvas';
import { FloorPlanOffPlanStrip } from '../plan/FloorPlanOffPlanStrip';
import { FloorPlanOverview } from '../plan/FloorPlanOverview';
import { FloorPlanSalleTabs } from '../plan/FloorPlanSalleTabs';
import { FloorPlanServerFilter } from '../plan/FloorPlanServerFilter';
import { FloorPlanTableSheet } from '../plan/FloorPlanTableSheet';
import { useDepot } from '../plan/useDepot';
import { useFloorPlanData } from '../plan/useFloorPlanData';

type Vue = 'overview' | 'plan';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** Called with the table that was pressed, as its order names it; the caller hides the plan and opens it. */
  onSelectTable: (table: string) => void;
  /** Stores the order that the cart edits, and empties the cart. False when that can't be: the operator knows why. */
  leaveOrder: () => Promise<boolean>;
};

/** The rooms with their tables: who sits where and for how long, and whose bill is printed. */
export function FloorPlanDialog({ visible, ...actions }: Props) {
  // Kept out here so that the room is still chosen when the plan is opened again. The server
  // filter and the open sheet sit in `OpenPlan` and start afresh each time.
  const [salleChoisie, choisirSalle] = useState<string | null>(null);
  return visible ? <OpenPlan {...actions} salleChoisie={salleChoisie} choisirSalle={choisirSalle} /> : null;
}

type OpenProps = Omit<Props, 'visible'> & {
  salleChoisie: string | null;
  choisirSalle: (id: string) => void;
};

function OpenPlan({ onClose, onSelectTable, leaveOrder, salleChoisie, choisirSalle }: OpenProps) {
  const { t } = useTranslation();
  const { width, height, isTablet } = useWindow();
  // A band below would leave nothing of the plan on a phone that lies on its side.
  const isWide = isTablet || width > height;
  // What remains in `counts` goes to the overview as it is, so a new figure from the hook reaches
  // it without a change here.
  const { salles, elements, etats, horsPlan, serveurs, locks, ...counts } = useFloorPlanData();
  // The canvas reports the drop, and the questions that follow from it are drawn inside this
  // dialog, at its end.
  const { onDrop, depotDialogs } = useDepot({ etats, locks, leaveOrder });
  // Passed as a function, so the setting is read once on opening and not at every drawing.
  const [vueChoisie, setVue] = useState<Vue>(lastView);
  // Null shows the tables of every server.
  const [serveur, setServeur] = useState<string | null>(null);
  // The code of the table whose sheet is open, as the plan spells it; it is normalised to look up
  // the state.
  const [detail, setDetail] = useState<string | null>(null);
  // The canvas, the overview and the strip share this action, so a press is ignored in all three
  // while a cart operation runs.
  const { select } = useStableActions({
    // The caller couldn't open it now, and the plan would be gone.
    select: (table: string) => !cartOperation.isRunning() && onSelectTable(table),
  });

  // Without any drawn table the tabs disappear and the overview is shown, whatever was chosen.
  // `vueChoisie` keeps its value, so the plan returns once a table exists.
  const hasPlan = elements.some(({ type }) => type === 'table');
  const vue = hasPlan ? vueChoisie : 'overview';
  // Falls back to the first room when none was chosen or the chosen one is no longer in the list.
  // With no rooms it is undefined, and the overview takes the place of the plan.
  const salle = salles.find(({ id }) => id === salleChoisie) ?? salles[0];
  // Whose last table was paid is no choice any more, also when new guests come.
  if (serveur !== null && !serveurs.some(({ id }) => id === serveur)) setServeur(null);
  // From 600 up the tabs fit beside the title; at 599 they move into the body, above the view.
  const hasWideTitle = width >= 600;
  const switcher = hasPlan ? (
    <Tabs
      isSolid
      tabs={[
        { value: 'overview', label: t('floorPlan.tabs.overview') },
        { value: 'plan', label: t('floorPlan.tabs.plan') },
      ]}
      value={vue}
      onChange={(chosen) => {
        // The state changes the view now; the setting is for the next opening.
        setVue(chosen);
        ConfigurationManagerService.updateConfiguration('floor_plan_last_view', chosen);
      }}
      style={hasWideTitle && styles.switcher}
    />
  ) : null;

  return (
    <Dialog
      visible
      level="notice"
      onClose={onClose}
      title={t('floorPlan.title')}
      besideTitle={hasWideTitle ? switcher : null}
      width={width}
      share={0.96}
      height={getDialogPanelMaxHeight(height, width)}
      scrolls={false}
    >
      <View style={[styles.body, isWide && styles.besides]}>
        {hasWideTitle ? null : switcher}
        <View style={styles.view}>
          {vue === 'plan' && salle ? (
            <>
              <View style={[styles.choices, isWide && styles.besides]}>
                <FloorPlanSalleTabs salles={salles} salleActiveId={salle.id} onSelect={choisirSalle} />
                <FloorPlanServerFilter serveurs={serveurs} valeur={serveur} onChange={setServeur} />
              </View>
              <FloorPlanCanvas
                salle={salle}
                elements={elements}
                etats={etats}
                locks={locks}
                serveurFiltre={serveur}
                onSelectTable={select}
                onLongPressTable={setDetail}
                onDrop={onDrop}
              />
            </>
          ) : (
            <FloorPlanOverview
              {...counts}
              elements={elements}
              etats={etats}
              locks={locks}
              onSelectTable={select}
            />
          )}
        </View>
        <FloorPlanOffPlanStrip codes={horsPlan} locks={locks} onSelectTable={select} vertical={isWide} />
      </View>
      {detail !== null ? (
        <FloorPlanTableSheet
          codeTable={detail}
          etat={etats.get(normaliserCode(detail))}
          onClose={() => setDetail(null)}
        />
      ) : null}
      {depotDialogs}
    </Dialog>
  );
}

/**
 * A setting that is missing or holds anything but `plan` leads to the overview.
 */
function lastView(): Vue {
  return readSetting('floor_plan_last_view') === 'plan' ? 'plan' : 'overview';
}

/**
 * The zero minimums let the views shrink below the size of their content; otherwise a large plan
 * could push the strip out of the dialog.
 */
const styles = StyleSheet.create({
  body: {
    flex: 1,
    minHeight: 0,
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.md,
  },
  besides: { flexDirection: 'row' },
  view: { flex: 1, minWidth: 0, minHeight: 0, gap: spacing.snug },
  choices: { flexShrink: 0, gap: spacing.sm, columnGap: spacing.lg },
  switcher: { width: 300 },
});
