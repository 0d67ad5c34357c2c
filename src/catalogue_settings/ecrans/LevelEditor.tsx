/*
 * Puts together the header, the grid, the footer and the dialogs for one level of a screen. The
 * level is derived from the layout state that the caller owns: its current parent picks the tiles
 * to read, and its edit mode decides what a tap does and which footer is shown. Changes go back as
 * functions of the state. Only the open dialog, the messages and the measured height of the footer
 * are kept here.
 */
import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { QUILLORA_BLUE } from '../../ui/brand/QUILLORA_BLUE';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useStableActions } from '../../ui/useStableActions';
import { ColorMark } from './ColorMark';
import { LevelDialogs, type OpenDialog } from './LevelDialogs';
import { LevelFooter } from './LevelFooter';
import { LevelGrid } from './LevelGrid';
import type { LayoutOptions } from './layoutOptions';
import { type EcranEntry, foldersFirst, type LevelTile, levelOf } from './layoutReads';
import {
  enterFolder,
  getCurrentParentId,
  type LayoutState,
  leaveFolder,
  toggleEditMode,
  toggleSelected,
} from './layoutState';
import { SelectionFooter } from './SelectionFooter';

type Props = {
  options: LayoutOptions;
  /** None while there is no screen. */
  ecran: EcranEntry | null;
  state: LayoutState;
  /**
   * Takes a function from the old state to the new one, so that several changes in a row build on
   * each other and not on the state of an older drawing.
   */
  onChange: (change: (state: LayoutState) => LayoutState) => void;
  /** Leads back to the screens, where they don't stand beside. */
  onBack?: () => void;
};

/** Arranges the buttons of one screen, a level at a time. */
export function LevelEditor({ options, ecran, state, onChange, onBack }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { guardWrite } = useCatalogGuard();
  const messages = useMessageDialog();
  const { keepClear } = useToast();
  const [footer, setFooter] = useState(0);
  // Keeps the toasts off the footer. Its height is measured, as its buttons may wrap onto more
  // lines, and what keepClear returns is handed to React as the cleanup before the next height and
  // at unmounting.
  useEffect(() => keepClear({ top: 0, right: 0, bottom: footer }), [keepClear, footer]);
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const ecranId = ecran?.id ?? null;
  const parentId = getCurrentParentId(state);
  // The memo hands useRemembered the same reader until the screen or the folder changes; without
  // it each drawing would bring a new one.
  const { folder, tiles } = useRemembered(useMemo(() => levelOf(ecranId, parentId), [ecranId, parentId]));
  // Only the grid gets this order. The count, the dialogs and the selection footer work on the
  // tiles as they were read.
  const shown = useMemo(() => foldersFirst(tiles, options.byOrdre), [tiles, options.byOrdre]);
  // Each dialog opened from here passes the guard first, whereas entering a folder or leaving it
  // changes nothing in the catalogue and goes without.
  const open = (next: OpenDialog) => guardWrite(() => setDialog(next));

  // The handler keeps its identity while still seeing the current state, which the memoised tiles
  // rely on. The edit mode is tested first: while selecting, a tap on a folder marks it and
  // doesn't enter it.
  const { press } = useStableActions({
    press(tile: LevelTile): void {
      if (state.editMode) onChange((current) => toggleSelected(current, tile.id));
      else if (tile.type === 'sub-ecran') onChange((current) => enterFolder(current, tile.id));
      else open({ kind: 'button', tile });
    },
  });

  // The header shows the folder while inside one, else the screen; an empty name falls through to
  // the next, down to the text that asks for a screen. On the top level, where parentId is '0',
  // onLeave is undefined and the grid has no way back. The dialogs need a screen to write to, so
  // none is drawn while ecran is null.
  return (
    <View style={[styles.editor, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader
        leading={<ColorMark color={(folder ?? ecran)?.couleur || QUILLORA_BLUE} />}
        title={folder?.libelle || ecran?.nomEcran || t('settings.ecrans.header.selectScreen')}
        subtitle={t('settings.ecrans.header.buttonCount', { count: tiles.length })}
        showBackButton={onBack !== undefined}
        onBack={onBack}
        showCatalogLock={onBack !== undefined}
        rightAction={
          folder ? (
            <Button
              size="sm"
              variant="surface"
              icon="create-outline"
              title={t('common.edit')}
              aria-label={t('modals.editSubEcran.title')}
              onPress={() => open({ kind: 'folder', folder })}
            />
          ) : null
        }
      />
      <LevelGrid
        tiles={shown}
        options={options}
        state={state}
        onPress={press}
        onLeave={parentId === '0' ? undefined : () => onChange(leaveFolder)}
      />
      <View onLayout={({ nativeEvent }) => setFooter(nativeEvent.layout.height)}>
        {state.editMode ? (
          <SelectionFooter tiles={tiles} options={options} state={state} onChange={onChange} />
        ) : (
          <LevelFooter
            // Another register may have deleted the folder: nobody would find what is put there.
            disabled={ecran === null || (parentId !== '0' && folder === null)}
            isPhone={options.isPhone}
            onOpen={open}
            onSelect={() => guardWrite(() => onChange(toggleEditMode))}
          />
        )}
      </View>
      {dialog && ecran ? (
        <LevelDialogs
          dialog={dialog}
          options={options}
          level={{ ecranId: ecran.id, parentId }}
          tiles={tiles}
          messages={messages}
          onOpen={setDialog}
        />
      ) : null}
      {messages.messageDialog}
    </View>
  );
}

const styles = StyleSheet.create({ editor: { flex: 1, minWidth: 0 } });
