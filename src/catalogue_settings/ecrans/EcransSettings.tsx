/*
 * Chooses between two arrangements by the width of the window: the list and the buttons of a
 * screen in turn, or both side by side. The wide one keeps its layout state here, shared by the
 * pane, which selects a screen, and the editor, which changes the level. The narrow one only keeps
 * the id of the opened screen, and BoutonsManageMobile holds the rest.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { EmptyState } from '../../ui/EmptyState';
import { useWindow } from '../../ui/useWindow';
import { AddEcranButton } from './AddEcranButton';
import { BoutonsManageMobile } from './BoutonsManageMobile';
import { EcransListMobile } from './EcransListMobile';
import { EcransPane } from './EcransPane';
import { LevelEditor } from './LevelEditor';
import { WIDE } from './layoutOptions';
import { ecransEnOrdre } from './layoutReads';
import { openLayout, selectEcran } from './layoutState';
import { useEcranDialogs } from './useEcranDialogs';

/** From this width on the screens stand beside the buttons of one. */
const ROOM_FOR_BOTH = 768;

/** The screens of the sale screen and their buttons. */
export function EcransSettings() {
  const { width } = useWindow();
  const ecrans = useRemembered(ecransEnOrdre);
  // Starts on the first screen, or on null when there is none.
  const [state, setState] = useState(() => openLayout(ecrans[0]?.id ?? null));
  const [onPhone, setOnPhone] = useState<string | null>(null);
  const show = (id: string | null) => setState((current) => selectEcran(current, id));

  // The list is read anew inside the callback, since the ecrans of this drawing may be out of date
  // by the time it runs.
  const { dialogs, ...actions } = useEcranDialogs(() => show(ecransEnOrdre()[0]?.id ?? null));

  // This return must stay below the hooks, as the window can change its width between two
  // drawings. The key gives each screen a fresh editor state.
  if (width < ROOM_FOR_BOTH) {
    return onPhone === null ? (
      <EcransListMobile onSelectEcran={setOnPhone} />
    ) : (
      <BoutonsManageMobile key={onPhone} selectedEcran={onPhone} onBack={() => setOnPhone(null)} />
    );
  }
  return (
    <View style={styles.panes}>
      <EcransPane ecrans={ecrans} selectedId={state.ecranId} onSelect={show} {...actions} />
      {ecrans.length === 0 ? (
        <View style={styles.none}>
          <EmptyState icon="desktop-outline" action={<AddEcranButton onPress={actions.add} />} />
        </View>
      ) : (
        <LevelEditor
          options={WIDE}
          ecran={ecrans.find(({ id }) => id === state.ecranId) ?? null}
          state={state}
          onChange={setState}
        />
      )}
      {dialogs}
    </View>
  );
}

const styles = StyleSheet.create({
  panes: { flex: 1, flexDirection: 'row' },
  none: { flex: 1, justifyContent: 'center' },
});
