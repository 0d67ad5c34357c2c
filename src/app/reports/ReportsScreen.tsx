/*
 * Shows a menu of reports beside the page of the chosen one, all under one period provider. The id
 * of the chosen section links the two: a pressed row stores it, and the next render looks up the
 * page by it. Permission and what the register uses decide which rows appear, while the page sits
 * behind a guard of its own. A wide window keeps the menu in place; otherwise it folds away after
 * a choice.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { AuthService } from '../../operators/AuthService';
import { PermissionGuard } from '../../operators/guards/PermissionGuard';
import { useCurrentOperator } from '../../operators/useCurrentOperator';
import { ReportPeriodProvider } from '../../reports/period/ReportPeriodProvider';
import { FoldingSidebar } from '../../ui/sidebar/FoldingSidebar';
import { SIDEBAR_WIDTH } from '../../ui/sidebar/SIDEBAR_WIDTH';
import { SidebarPanel } from '../../ui/sidebar/SidebarPanel';
import { SidebarRow } from '../../ui/sidebar/SidebarRow';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { REPORT_SECTIONS } from './REPORT_SECTIONS';
import { readUses } from './readUses';

/** Where the window is higher than wide, the report needs the room more. */
const PORTRAIT_WIDTH = 220;

/** A list of the reports, and beside it the one that was chosen. They share one period. */
export function ReportsScreen({ initialSection = 'dashboard' }: { initialSection?: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { width, height, isWide, isTablet } = useWindow();
  const userId = useCurrentOperator()?.id;
  const [chosen, setChosen] = useState(initialSection);
  // Passed as an initializer, so settings and database are read once per mount, not on each
  // render.
  const [uses] = useState(readUses);
  const isAllowed = userId !== undefined && AuthService.hasPermission('RAPPORTS_VOIR');
  // A section without needs is listed for whoever is allowed. With cashSessions in use, its row
  // still appears on tablets only.
  const listed = REPORT_SECTIONS.filter(
    ({ needs }) => isAllowed && (!needs || uses[needs]) && (needs !== 'cashSessions' || isTablet),
  );
  // Looks through all sections, not just the listed ones; an unknown id leaves the page area
  // empty.
  const Page = REPORT_SECTIONS.find(({ id }) => id === chosen)?.page;

  // Called as a function, not rendered as a component: a component type created anew on each
  // render would make React remount the rows.
  const sidebar = (
    onChoose: (id: string) => void,
    { expanded = true, ...panel }: Omit<ComponentProps<typeof SidebarPanel>, 'children'>,
  ) => (
    <SidebarPanel expanded={expanded} {...panel}>
      {listed.map(({ id, text, icon }) => (
        <SidebarRow
          key={id}
          icon={icon}
          title={t(`reports.menu.${text}`)}
          description={t(`reports.menu.${text}Description`)}
          expanded={expanded}
          isHighlighted={id === chosen}
          aria-current={id === chosen ? 'page' : undefined}
          onPress={() => onChoose(id)}
        />
      ))}
    </SidebarPanel>
  );
  // A wide window of 1000 by 1200 gives the menu 220; at 1200 by 1000 the style is false and
  // changes nothing.
  return (
    <ReportPeriodProvider>
      <View style={[styles.screen, { backgroundColor: colors.background }]}>
        {isWide ? (
          sidebar(setChosen, { style: height >= width && { width: PORTRAIT_WIDTH } })
        ) : (
          <FoldingSidebar label={t('main.tabs.reports')}>
            {({ fold, ...panel }) =>
              sidebar((id) => {
                setChosen(id);
                fold();
              }, panel)
            }
          </FoldingSidebar>
        )}
        {/* On a narrow window the open list pushes the report aside rather than squeezing it. */}
        <View style={[styles.page, !isWide && { minWidth: width - SIDEBAR_WIDTH.collapsed }]}>
          <PermissionGuard requiredPermission="RAPPORTS_VOIR" userId={userId}>
            {Page ? <Page /> : null}
          </PermissionGuard>
        </View>
      </View>
    </ReportPeriodProvider>
  );
}

/**
 * The clipping hides the part of the page that an open list pushes past the edge.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: 'row', overflow: 'hidden' },
  page: { flex: 1 },
});
