import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { MeshStatusIndicator } from '../../mesh/MeshStatusIndicator';
import { useReprintLastTicket } from '../../printing/useReprintLastTicket';
import { RAIL_WIDTH } from '../../sale/rail/RAIL_WIDTH';
import { useRailPlace } from '../../sale/rail/useRailPlace';
import { ArticleSearchModal } from '../../sale/search/ArticleSearchModal';
import { QuilloraMark } from '../../ui/brand/QuilloraMark';
import { IconButton } from '../../ui/IconButton';
import { Tabs } from '../../ui/Tabs';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useWindow } from '../../ui/useWindow';
import type { MainTab } from '../MainTab';
import { MAIN_TABS } from './MAIN_TABS';
import { NavigationMenu } from './NavigationMenu';
import { OperatorArea } from './OperatorArea';
import { RailToggle } from './RailToggle';
import { TerminalChip } from './TerminalChip';

const HEIGHT = 68;
/** The heading of the screen under the bar, with what can be done there at its end: toasts leave it free. */
const HEADING = 64;

type Props = {
  activeTab: MainTab;
  /** Until the drawer was counted, there may be no sale. */
  hasSale: boolean;
  onTabPress: (tab: MainTab) => void;
  onNavigateToLogin: () => void;
  railOpen: boolean;
  onToggleRail: () => void;
};

/** Where the operator is and may go, who that is, and how the machines around the register are. */
export function TopNavigationBar({ activeTab, hasSale, onTabPress, railOpen, ...props }: Props) {
  const { colors, isDarkMode } = useTheme();
  const { t } = useTranslation();
  const { isWide, width } = useWindow();
  const { active: hasRail, side } = useRailPlace();
  const railToggle =
    isWide && hasRail && hasSale && activeTab === 'caisse' ? (
      <RailToggle side={side} railOpen={railOpen} onPress={props.onToggleRail} />
    ) : null;
  const railOnTheRight = railToggle && side === 'right' ? RAIL_WIDTH : 0;
  const { keepClear } = useToast();
  // All other pages have their buttons at the top.
  const prefersBottom = activeTab !== 'caisse';
  // A phone has no room beside its dishes: their close control would take the taps on one of them.
  const top = isWide ? HEIGHT + HEADING : 0;
  useEffect(
    () => keepClear({ top, right: railOnTheRight, prefersBottom }),
    [keepClear, top, railOnTheRight, prefersBottom],
  );
  const mark = <QuilloraMark size={32} color={isDarkMode ? colors.text : colors.primary} />;
  return (
    <View style={[styles.bar, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
      {side === 'left' ? railToggle : null}
      <View style={[styles.content, isWide && styles.wideContent]}>
        {isWide ? null : <NavigationMenu activeTab={activeTab} onTabPress={onTabPress} />}
        {isWide ? mark : null}
        <MeshStatusIndicator inPlaceOf={isWide ? null : mark} />
        <View style={[styles.middle, isWide && (width < 900 ? styles.tabsStacked : styles.tabsPlace)]}>
          {isWide ? (
            <Tabs
              tabs={MAIN_TABS.map(({ labelKey, ...tab }) => ({ ...tab, label: t(labelKey) }))}
              value={activeTab}
              onChange={onTabPress}
              style={styles.tabs}
            />
          ) : null}
        </View>
        <TerminalChip />
        {isWide ? null : <QuickActions />}
        <OperatorArea onPress={props.onNavigateToLogin} />
      </View>
      {side === 'right' ? railToggle : null}
    </View>
  );
}

/** What the action rail offers on windows that are wide enough for one. */
const QuickActions = memo(function QuickActions() {
  const { t } = useTranslation();
  const reprintLastTicket = useReprintLastTicket();
  const [isSearching, setIsSearching] = useState(false);
  return (
    <>
      <IconButton
        icon="search-outline"
        label={t('topBar.search.title')}
        onPress={() => setIsSearching(true)}
      />
      <IconButton
        icon="print-outline"
        label={t('ticket.components.actionRail.actions.reprintLast')}
        onPress={reprintLastTicket}
      />
      <ArticleSearchModal visible={isSearching} onClose={() => setIsSearching(false)} />
    </>
  );
});

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', height: HEIGHT, borderBottomWidth: 1 },
  content: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: spacing.sm,
  },
  wideContent: { gap: spacing.md, paddingHorizontal: spacing.md },
  middle: { flex: 1, minWidth: 0 },
  // Room for four long labels in one line; the operator's name has the rest.
  tabsPlace: { flexBasis: 600 },
  // They don't fit in one line on an upright tablet.
  tabsStacked: { flexBasis: 385 },
  tabs: { maxWidth: 640 },
});
