/*
 * Shows the operators' names with a PIN entry, and turns a tap, a card or a badge into a log-in. A
 * tapped name becomes the selected operator, whose digits go through submit and enter to logIn; a
 * card or badge goes through identify, with no PIN. The failure that logIn returns decides whether
 * the entry is emptied, shaken or closed. The selected operator and the digits are held here,
 * above both layouts, so they survive a turn of the tablet.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { BottomSheet } from '../../ui/BottomSheet';
import { QuilloraMark } from '../../ui/brand/QuilloraMark';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useWindow } from '../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../ui/window/getDialogPanelMaxHeight';
import type { Operator } from '../Operator';
import { operatorName } from '../operatorName';
import { useOperatorReaders } from '../readers/useOperatorReaders';
import { UserService } from '../UserService';
import { OperatorPane } from './OperatorPane';
import { PinEntry } from './PinEntry';
import { SIDE_PANEL_WIDTH } from './SIDE_PANEL_WIDTH';
import { useActiveOperators } from './useActiveOperators';
import { useLogin } from './useLogin';
import { usePinEntry } from './usePinEntry';
import { useShake } from './useShake';

type Props = {
  /** The operator has proven who it is; the caller logs it in. */
  onLoginSuccess: (operator: Operator) => void;
  /** It comes where somebody was selling, and may still be tapping. */
  replacesSale?: boolean;
};

/** So long a tap was aimed at what lay here before: without a PIN, a name that it met would sell. */
const REST_MS = 500;

/** Lets an operator in: by a tap on the name and a PIN, by a card or by a badge. */
export function LoginScreen({ onLoginSuccess, replacesSale = false }: Props) {
  const { colors, isDarkMode } = useTheme();
  const { t } = useTranslation();
  const { showError, keepClear } = useToast();
  const window = useWindow();
  const panel = window.isWide ? SIDE_PANEL_WIDTH : 0;
  // What stays until somebody has read it would hide the names for each log-in.
  useEffect(() => keepClear({ top: 0, right: panel, prefersBottom: true }), [keepClear, panel]);
  const { operators, reload } = useActiveOperators();
  const { isBusy, logIn } = useLogin(onLoginSuccess);
  const [selected, setSelected] = useState<Operator | null>(null);
  const pin = usePinEntry();
  const { style: shake, shake: shakeHead } = useShake();
  // True at first only where a sale was replaced. The timer below ends it after 500 ms, and is
  // cleared if the screen goes sooner.
  const [isResting, setIsResting] = useState(replacesSale);
  useEffect(() => {
    const timer = setTimeout(() => setIsResting(false), REST_MS);
    return () => clearTimeout(timer);
  }, []);

  const readsCards = useOperatorReaders({
    onCard: (cardId) => identify(UserService.getUserByNfcCard(cardId), 'auth.errors.nfcNotRecognized'),
    onBadge: (badgeId) =>
      identify(UserService.getUserByDallasBadge(badgeId), 'auth.errors.badgeNotRecognized'),
  });

  function identify(
    operator: Operator | null,
    unknown: 'auth.errors.nfcNotRecognized' | 'auth.errors.badgeNotRecognized',
  ): void {
    // The PIN is null here, unlike the empty string that a tap on a name without a PIN sends.
    if (operator) void logIn(operator.id, null);
    else showError(t(unknown));
  }

  async function enter({ id }: Operator, typedPin: string) {
    const failure = await logIn(id, typedPin);
    // The operator was switched off after the list was read, so the entry closes and the list is
    // read again. The failure is still returned for submit to act on.
    if (failure === 'auth.errors.userDisabled') {
      back();
      reload();
    }
    return failure;
  }

  function choose(listed: Operator): void {
    // During a log-in a tap on another name is dropped, so that the selection can't change under
    // it.
    if (isBusy) return;
    // The listed copy may be out of date: a PIN that was set since then has to be asked for. Where
    // no record is found, the listed one serves.
    const operator = UserService.getUserById(listed.id) ?? listed;
    // Whoever logs in for each guest knows where the name lies: a lost tap would leave the PIN to nobody.
    if (isResting && !operator.hasPin) return;
    setSelected(operator);
    pin.clear();
    // No entry opens for this operator, because pinEntry needs hasPin; the log-in starts at once.
    if (!operator.hasPin) void enter(operator, '');
  }

  function back(): void {
    setSelected(null);
    pin.clear();
  }

  async function submit(): Promise<void> {
    if (!selected || isBusy) return;
    // Read from the ref and not from the rendered count: the last digit may have been added in
    // this same event, before a new render.
    if (!pin.digits.current) {
      showError(t('auth.errors.pinRequired'));
      return;
    }
    const failure = await enter(selected, pin.digits.current);
    // Only loginFailed keeps the digits, so that the same PIN can be sent again. They are emptied
    // after a success too.
    if (failure !== 'auth.errors.loginFailed') pin.clear();
    if (failure === 'auth.errors.pinIncorrect') shakeHead();
  }

  // Null while nobody is selected or the selected operator has no PIN. The wide layout then shows
  // the welcome, and the narrow one keeps its sheet closed.
  const pinEntry = selected?.hasPin ? (
    <PinEntry
      operator={selected}
      count={pin.count}
      isBusy={isBusy}
      canGoBack={window.isWide || !isBusy}
      shaking={window.isWide ? 'everything' : 'dots'}
      shake={shake}
      onDigit={(digit) => {
        // add answers whether the entry is now complete; the sixth digit therefore submits without
        // the button.
        if (pin.add(digit)) void submit();
      }}
      onDelete={pin.removeLast}
      onClear={pin.clear}
      onSubmit={submit}
      onBack={back}
    />
  ) : null;

  // In a window 800 high the sheet is at least 440 high and at most 680, or less if
  // getDialogPanelMaxHeight allows less. It gets no onClose while a log-in runs.
  return (
    <View style={styles.screen}>
      <OperatorPane
        operators={operators}
        selectedId={selected?.id}
        readsCards={readsCards}
        onChoose={choose}
      />
      {window.isWide ? (
        <View style={[styles.panel, { backgroundColor: colors.surface }]}>
          {pinEntry ?? (
            <View style={styles.welcome}>
              <QuilloraMark size={120} color={isDarkMode ? colors.text : colors.primary} />
              <Text variant="h4" color={colors.textSecondary} style={styles.invitation}>
                {t('auth.selectUser')}
              </Text>
            </View>
          )}
        </View>
      ) : (
        <BottomSheet
          visible={pinEntry !== null}
          onClose={isBusy ? undefined : back}
          label={selected ? operatorName(selected) : ''}
          style={{
            minHeight: 0.55 * window.height,
            maxHeight: Math.min(getDialogPanelMaxHeight(window.height, window.width), 0.85 * window.height),
          }}
        >
          {pinEntry}
        </BottomSheet>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: 'row' },
  panel: { width: SIDE_PANEL_WIDTH },
  welcome: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.lg, padding: spacing.xl },
  invitation: { textAlign: 'center' },
});
