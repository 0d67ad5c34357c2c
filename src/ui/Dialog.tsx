import { type ReactNode, useCallback, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Backdrop } from './Backdrop';
import { KeyboardAvoidingOverlay } from './dialog_parts/KeyboardAvoidingOverlay';
import { IconButton } from './IconButton';
import type { Level } from './layers/LEVELS';
import { mainButton } from './layers/mainButton';
import { SubmitContext } from './layers/SubmitContext';
import { startInside } from './layers/startInside';
import { Modal } from './Modal';
import type { HearPress } from './NoticeLayer';
import { Text } from './Text';
import { corners } from './theme/corners';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';
import { useWindow } from './useWindow';
import { getDialogPanelMaxHeight } from './window/getDialogPanelMaxHeight';
import { useKeyboardHeight } from './window/useKeyboardHeight';

/** What stays free above and below a dialog that has little room. */
const EDGE = spacing.md;
/** From this width on there is room beside a dialog; a phone needs it for the dialog. */
const ROOM_BESIDE = 480;

export type DialogProps = {
  visible: boolean;
  /** Asked by the close control, a press beside the panel and the back action. The caller hides the dialog. */
  onClose?: () => void;
  title?: string;
  /** Drawn before the title. */
  icon?: ReactNode;
  /** Drawn between the title and the close control. */
  besideTitle?: ReactNode;
  /** The panel is this wide, but never wider than `share` of the window; unless that is given, phones lend it more. */
  width?: number;
  share?: number;
  /** A fixed height; otherwise the panel is as high as its content. */
  height?: number;
  showCloseButton?: boolean;
  /** What the close control does, for those who can't see the glyph. */
  closeLabel?: string;
  closeOnBackdrop?: boolean;
  closeOnRequest?: boolean;
  /** Makes a notice of it: all that it doesn't cover works on. */
  onPressBeside?: HearPress;
  /** Stands at the upper edge, so that an on-screen keyboard leaves room for what is found while typing. */
  atTop?: boolean;
  /** Stands at that edge of the window. */
  side?: 'left' | 'right' | undefined;
  level?: Level;
  /** False when the content brings its own scrolling list. */
  scrolls?: boolean;
  /** The buttons under the content, always visible; the last one is the main one, which Enter presses too. */
  actions?: ReactNode;
  children?: ReactNode;
};

/** A panel over the screen. It starts in its first field, and makes room for an on-screen keyboard. */
export function Dialog({
  visible,
  onClose,
  title,
  icon,
  besideTitle,
  width = 500,
  share,
  height,
  showCloseButton = true,
  closeLabel,
  closeOnBackdrop = true,
  closeOnRequest = true,
  onPressBeside,
  atTop = false,
  side,
  level,
  scrolls = true,
  actions,
  children,
}: DialogProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const window = useWindow();
  const keyboard = useKeyboardHeight();
  const free = Math.max(200, window.height - keyboard - 2 * EDGE);
  const size = {
    width:
      window.width < ROOM_BESIDE && !share
        ? window.width - EDGE
        : Math.min(width, Math.round((share ?? 0.9) * window.width)),
    height,
    maxHeight:
      atTop || keyboard > 0 ? free : (height ?? getDialogPanelMaxHeight(window.height, window.width)),
  };
  const actionsRow = useRef<View>(null);
  const start = useCallback((panel: View | null) => {
    if (panel) startInside(panel, actionsRow.current);
  }, []);
  const submit = useCallback(() => mainButton(actionsRow.current)?.click(), []);
  const close = () => onClose?.();
  return (
    <Modal
      visible={visible}
      level={level}
      // What a tap beside it can't throw away, Escape can't either.
      keepsTyped={!closeOnBackdrop}
      onRequestClose={closeOnRequest ? close : undefined}
      onPressBeside={onPressBeside}
    >
      <KeyboardAvoidingOverlay
        pointerEvents="box-none"
        style={[styles.window, atTop && styles.atTop, side && styles[side]]}
      >
        {onPressBeside ? null : (
          <Backdrop
            onPress={closeOnBackdrop ? close : undefined}
            style={{ backgroundColor: colors.overlay }}
          />
        )}
        <View
          ref={start}
          role="dialog"
          aria-modal={!onPressBeside}
          aria-label={title}
          style={[styles.panel, size, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}
        >
          {title || icon || showCloseButton ? (
            <View style={styles.heading}>
              {icon}
              <Text role="heading" variant="title" numberOfLines={2} style={styles.title}>
                {title}
              </Text>
              {besideTitle}
              {showCloseButton ? (
                <IconButton icon="close" label={closeLabel ?? t('common.close')} onPress={close} />
              ) : null}
            </View>
          ) : null}
          <SubmitContext value={submit}>
            {scrolls ? (
              <ScrollView style={height === undefined && styles.body} contentContainerStyle={styles.content}>
                {children}
              </ScrollView>
            ) : (
              children
            )}
          </SubmitContext>
          {actions ? (
            <View ref={actionsRow} style={[styles.actions, { borderColor: colors.borderLight }]}>
              {actions}
            </View>
          ) : null}
        </View>
      </KeyboardAvoidingOverlay>
    </Modal>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  atTop: { justifyContent: 'flex-start', paddingTop: EDGE },
  left: { alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
  panel: {
    borderRadius: corners.panel,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
    boxShadow: '0 12px 40px rgba(0, 0, 0, 0.25)',
  },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 60,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    paddingVertical: spacing.sm,
  },
  title: { flex: 1 },
  body: { flexGrow: 0 },
  content: { paddingHorizontal: spacing.md, paddingBottom: spacing.md },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.md,
    borderTopWidth: 1,
  },
});
