import { memo, useCallback, useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cartOperation } from '../cart/operation/cartOperation';
import { OuvertureSessionScreen } from '../cash_session/OuvertureSessionScreen';
import { followTypes } from '../data/followTypes';
import { saveRealmConfig } from '../data/saveRealmConfig';
import { useIsOn } from '../data/settings/useIsOn';
import { JournalScreen } from '../journal/JournalScreen';
import { MultiCaisseOfflineBanner } from '../mesh/MultiCaisseOfflineBanner';
import { AuthService } from '../operators/AuthService';
import { UserService } from '../operators/UserService';
import { ScanRefusal } from '../sale/barcode/ScanRefusal';
import { CashierScreen } from '../sale/CashierScreen';
import { createValeurPartagee } from '../ui/createValeurPartagee';
import { useTheme } from '../ui/theme/useTheme';
import { LazyReportsScreen } from './lazy/LazyReportsScreen';
import { LazySettingsScreen } from './lazy/LazySettingsScreen';
import type { MainTab } from './MainTab';
import { CartQuestion } from './main_layout/CartQuestion';
import { useCartCheck } from './main_layout/useCartCheck';
import { useOperatorChange } from './main_layout/useOperatorChange';
import { useSessionTakeover } from './main_layout/useSessionTakeover';
import { TopNavigationBar } from './top_bar/TopNavigationBar';

type Props = {
  /** Logs the operator out, who may have asked for it or be selling. */
  onNavigateToLogin: (isAsked?: boolean) => void;
  /** Deletes everything that the register has stored. */
  onResetData: () => Promise<void>;
};

const Sale = memo(CashierScreen);

/** The frame around all that a logged-in operator does. */
export function MainLayout({ onNavigateToLogin, onResetData }: Props) {
  const { colors } = useTheme();
  const [tab, setTab] = useState<MainTab>('caisse');
  const [isSaleShown] = useState(() => createValeurPartagee(true));
  useLayoutEffect(() => isSaleShown.set(tab === 'caisse'), [isSaleShown, tab]);
  const { railOpen, toggleRail } = useRailOpen();
  const isSessionLacking = useSessionTakeover();
  useLazyScreens();
  const { runAfterCartCheck, question } = useCartCheck();
  const logOut = useCallback(
    () => runAfterCartCheck(() => onNavigateToLogin(true)),
    [runAfterCartCheck, onNavigateToLogin],
  );

  useOperatorChange({
    runAfterCartCheck,
    cancelCartCheck: question.onCancel,
    logOut: onNavigateToLogin,
    onChange: () => setTab('caisse'),
  });
  useDeletedOperator(onNavigateToLogin);

  return (
    <View style={[styles.layout, { backgroundColor: colors.background }]}>
      <TopNavigationBar
        activeTab={tab}
        hasSale={!isSessionLacking}
        onTabPress={setTab}
        onNavigateToLogin={logOut}
        railOpen={railOpen}
        onToggleRail={toggleRail}
      />
      <MultiCaisseOfflineBanner />
      {tab === 'caisse' && isSessionLacking ? <OuvertureSessionScreen /> : null}
      {/* In the settings, codes are scanned for articles. */}
      {tab === 'parametres' || (tab === 'caisse' && !isSessionLacking) ? null : <ScanRefusal />}
      {tab === 'tickets' ? <JournalScreen onReopenTicket={() => setTab('caisse')} /> : null}
      {tab === 'rapports' ? <LazyReportsScreen /> : null}
      {tab === 'parametres' ? <LazySettingsScreen onResetData={onResetData} /> : null}
      {isSessionLacking ? null : (
        // It goes on behind the other tabs, and is found as it was left.
        <View style={tab === 'caisse' ? styles.content : styles.hidden}>
          <Sale onAutoLogout={onNavigateToLogin} railOpen={railOpen} actif={isSaleShown} />
        </View>
      )}
      <CartQuestion {...question} />
    </View>
  );
}

/** By then the sale is on the screen. */
const PAUSE_MS = 1000;

/** Fetches the screens that nobody has opened yet: when somebody does, the device may be away. */
function useLazyScreens(): void {
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const screen of [LazyReportsScreen, LazySettingsScreen]) {
        screen.prepare().catch((error) => console.warn('[app] A screen could not be fetched yet:', error));
      }
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, []);
}

const followOperators = followTypes('Utilisateur');

/** When nobody is left, the whole register was emptied, and whoever did that says what comes next. */
const mustLeave = () =>
  AuthService.isLoggedIn() &&
  !AuthService.getCurrentUser() &&
  UserService.getAllUsers().some(({ actif }) => actif);

/** Whoever was deleted while working here, or while logging in, sells nothing more. The cart waits for the next operator. */
function useDeletedOperator(logOut: () => void): void {
  useEffect(() => {
    const look = () => {
      if (mustLeave()) cartOperation.whenFree(() => mustLeave() && logOut());
    };
    look();
    return followOperators(look);
  }, [logOut]);
}

const KEY = 'cashier_action_rail_open';

/** Whether the sale screen's action rail is unfolded; the register remembers it. */
function useRailOpen(): { railOpen: boolean; toggleRail: () => void } {
  const stored = useIsOn(KEY);
  /** What was wished while it couldn't be stored. */
  const [unstored, setUnstored] = useState<boolean | null>(null);
  const railOpen = unstored ?? stored;
  const toggleRail = useCallback(() => {
    try {
      saveRealmConfig(KEY, !railOpen);
      setUnstored(null);
    } catch (error) {
      console.error("État du rail d'actions non enregistré:", error);
      setUnstored(!railOpen);
    }
  }, [railOpen]);
  return { railOpen, toggleRail };
}

const styles = StyleSheet.create({
  layout: { flex: 1 },
  content: { flex: 1, minHeight: 0 },
  hidden: { display: 'none' },
});
