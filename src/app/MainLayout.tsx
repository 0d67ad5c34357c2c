import { memo, useCallback, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { OuvertureSessionScreen } from '../cash_session/OuvertureSessionScreen';
import { JournalScreen } from '../journal/JournalScreen';
import { MultiCaisseOfflineBanner } from '../mesh/MultiCaisseOfflineBanner';
import { ScanRefusal } from '../sale/barcode/ScanRefusal';
import { CashierScreen } from '../sale/CashierScreen';
import { createValeurPartagee } from '../ui/createValeurPartagee';
import { useTheme } from '../ui/theme/useTheme';
import { LazyReportsScreen } from './lazy/LazyReportsScreen';
import { LazySettingsScreen } from './lazy/LazySettingsScreen';
import { useLazyScreens } from './lazy/useLazyScreens';
import type { MainTab } from './MainTab';
import { CartQuestion } from './main_layout/CartQuestion';
import { useCartCheck } from './main_layout/useCartCheck';
import { useDeletedOperator } from './main_layout/useDeletedOperator';
import { useOperatorChange } from './main_layout/useOperatorChange';
import { useRailOpen } from './main_layout/useRailOpen';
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

const styles = StyleSheet.create({
  layout: { flex: 1 },
  content: { flex: 1, minHeight: 0 },
  hidden: { display: 'none' },
});
