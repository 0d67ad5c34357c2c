/*
 * Draws a dialog in which the buttons of one level are put in order with arrows, by name or by
 * colour. It holds no order of its own: a press computes a new array from the items prop and hands
 * the whole of it to onOrderChange, and the rows move only once the caller passes new items back.
 * The list gives each row its arrow handlers and leaves one out where there is no neighbour to
 * swap with. Since every press has already handed over its result, closing has nothing left to
 * save or undo.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import { texteDuPrix } from '../../cart/lines/texteDuPrix';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../ui/window/getDialogPanelMaxHeight';
import { boutonLook } from './boutonLook';
import type { LevelTile } from './layoutReads';
import { nameOf } from './nameOf';
import { sortByColor, sortByName, swapWithNext } from './reorderTiles';

/**
 * Height of a row together with the gap below it. getItemLayout and styles.place must share it, or
 * the list would scroll to wrong offsets: the row at index 3 starts at 3 * 64 = 192.
 */
const ROW_HEIGHT = 64;

type Props = {
  /** As they are stored: a step that couldn't be stored moves nothing. */
  items: readonly LevelTile[];
  /** Stores the whole order at once, after each step. */
  onOrderChange: (items: readonly LevelTile[]) => void;
  onClose: () => void;
};

/** Puts the buttons of one level in order, step by step. The caller draws it only while it is open. */
export function ReorderBoutonsModal({ items, onOrderChange, onClose }: Props) {
  const { t } = useTranslation();
  const window = useWindow();
  // The dialog is told not to scroll, so the FlatList does it alone, filling what the hint leaves
  // of the fixed height. Both arrows use one swap: moving up the row at index 2 is
  // swapWithNext(items, 1), the same call as moving down the row at index 1.
  return (
    <Dialog
      visible
      title={t('modals.reorderBoutons.title')}
      width={640}
      height={getDialogPanelMaxHeight(window.height, window.width)}
      scrolls={false}
      closeLabel={t('modals.reorderBoutons.close')}
      onClose={onClose}
      actions={
        <>
          <Button
            size="lg"
            variant="surface"
            title={t('modals.reorderBoutons.buttons.sortByName')}
            onPress={() => onOrderChange(sortByName(items))}
            style={styles.button}
          />
          <Button
            size="lg"
            variant="surface"
            title={t('modals.reorderBoutons.buttons.sortByColor')}
            onPress={() => onOrderChange(sortByColor(items))}
            style={styles.button}
          />
          <Button
            size="lg"
            title={t('modals.reorderBoutons.buttons.done')}
            onPress={onClose}
            style={styles.button}
          />
        </>
      }
    >
      <Text variant="hint" style={styles.hint}>
        {t('modals.reorderBoutons.hint')}
      </Text>
      <FlatList<LevelTile>
        style={styles.list}
        data={items}
        keyExtractor={({ id }) => id}
        getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index })}
        renderItem={({ item, index }) => (
          <OrderedBouton
            tile={item}
            onUp={index > 0 ? () => onOrderChange(swapWithNext(items, index - 1)) : undefined}
            onDown={index < items.length - 1 ? () => onOrderChange(swapWithNext(items, index)) : undefined}
          />
        )}
      />
    </Dialog>
  );
}

/**
 * A missing handler means that the row can't go that way, and its arrow is disabled. The first row
 * gets no onUp, the last no onDown, a single row neither.
 */
type RowProps = { tile: LevelTile; onUp?: () => void; onDown?: () => void };

function OrderedBouton({ tile, onUp, onDown }: RowProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  // 0.25 is the opacity of the tint made from the button's colour. It has no effect on an article
  // with a background colour of its own.
  const { stripe, edge, background, ink } = boutonLook(tile, theme, 0.25);
  // Kept in a const, this comparison still narrows tile for the compiler, which is what lets the
  // price line read prix and prixType.
  const isArticle = tile.type === 'article';
  return (
    <View style={styles.place}>
      <View style={[styles.row, { backgroundColor: background, borderColor: edge }]}>
        <View style={[isArticle ? styles.side : styles.top, { backgroundColor: stripe }]} />
        <View style={styles.texts}>
          <Text variant="row" numberOfLines={1} color={ink}>
            {nameOf(tile, t)}
          </Text>
          {isArticle ? (
            <Text variant="hint" numberOfLines={1} color={ink}>
              {texteDuPrix(tile.prix, tile.prixType, t)}
            </Text>
          ) : null}
        </View>
        <IconButton
          icon="arrow-up"
          label={t('modals.reorderBoutons.accessibility.moveUp')}
          color={ink}
          disabled={!onUp}
          onPress={() => onUp?.()}
        />
        <IconButton
          icon="arrow-down"
          label={t('modals.reorderBoutons.accessibility.moveDown')}
          color={ink}
          disabled={!onDown}
          onPress={() => onDown?.()}
        />
      </View>
    </View>
  );
}

/**
 * The bottom padding of place lies within ROW_HEIGHT, so the gap between rows adds nothing to the
 * offsets. The stripes are laid out absolutely and cut to the round corners by overflow. minWidth
 * 0 lets a long name shrink rather than push the arrows out.
 */
const styles = StyleSheet.create({
  button: { flex: 1, minWidth: 'auto', paddingHorizontal: spacing.snug },
  hint: { paddingHorizontal: spacing.md, paddingBottom: spacing.snug },
  list: { flex: 1 },
  place: { height: ROW_HEIGHT, paddingHorizontal: spacing.md, paddingBottom: spacing.sm },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: spacing.md,
    paddingRight: spacing.xs,
    borderRadius: corners.card,
    borderWidth: 1,
    overflow: 'hidden',
  },
  side: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 5 },
  top: { position: 'absolute', left: 0, right: 0, top: 0, height: 5 },
  texts: { flex: 1, minWidth: 0 },
});
