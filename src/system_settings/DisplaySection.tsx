/*
 * Gathers the settings of the sale screen in one card, with some rows for tablets only and others
 * for the rest. Values and save functions come from two hooks, and the only state held here is
 * whether the dialog of the action rail is open. Off the tablet, compact mode takes over most
 * rows: they show fixed values and are disabled, while the stored values are left alone.
 */
import { useState } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { ActionRailConfigModal } from '../sale/rail/config/ActionRailConfigModal';
import { ButtonRow } from './rows/ButtonRow';
import { TagPickerRow } from './rows/TagPickerRow';
import { ToggleRow } from './rows/ToggleRow';
import { useTabletPage } from './rows/useTabletPage';
import { SectionCard } from './SectionCard';
import { TicketPositionRow } from './TicketPositionRow';
import { useDisplaySettings } from './useDisplaySettings';
import { useFeaturesSettings } from './useFeaturesSettings';

/**
 * numbered(2, 3) gives { value: 2, label: '2' } and { value: 3, label: '3' }: the value that is
 * saved remains a number, and only the label is text.
 */
const numbered = (...counts: number[]) => counts.map((value) => ({ value, label: String(value) }));

/** How the sale screen looks. */
export function DisplaySection() {
  const { t } = useTranslation();
  // Decides more than which rows appear: on a tablet isCompact is false even if compact mode is
  // stored as on, so no row is disabled there.
  const isTablet = useTabletPage();
  const display = useDisplaySettings();
  // The two members for compact mode are taken out because they steer the other rows; what is left
  // stays together under features.
  const { compactModeEnabled, saveCompactMode, ...features } = useFeaturesSettings();
  // The dialog is mounted only while this is true, so it starts afresh at each opening.
  const [isRailOpen, setIsRailOpen] = useState(false);
  /** Then the sale screen takes values of its own; those that are stored come back with the other mode. */
  const isCompact = !isTablet && compactModeEnabled;
  // The rows that compact mode governs share one pattern: isCompact puts a constant in place of
  // the stored value and disables the row, so that the constant is not saved over the user's
  // choice. With gridRows stored as 5, the row shows 2 in compact mode and 5 again afterwards. A
  // new row that compact mode governs needs both halves. The number of columns is not governed: it
  // shows the stored value and can be changed in either mode, with 3 to 8 offered on a tablet and
  // 2 to 5 elsewhere.
  return (
    <>
      <SectionCard title={t('settings.system.sections.display')}>
        {isTablet ? null : (
          <ToggleRow
            title={t('settings.system.compactMode.label')}
            description={t('settings.system.compactMode.description')}
            value={compactModeEnabled}
            onChange={saveCompactMode}
          />
        )}
        {isTablet ? null : (
          <ToggleRow
            title={t('settings.system.quickActions.label')}
            description={t('settings.system.quickActions.description')}
            value={!isCompact && features.showActionsOnArticles}
            onChange={features.saveShowActionsOnArticles}
            disabled={isCompact}
          />
        )}
        {isTablet ? (
          <TicketPositionRow value={display.ticketPosition} onChange={display.saveTicketPosition} />
        ) : null}
        {isTablet ? (
          <ButtonRow
            icon="apps-outline"
            title={t('settings.system.actionRail.label')}
            description={t('settings.system.actionRail.description')}
            onPress={() => setIsRailOpen(true)}
          />
        ) : null}
        <TagPickerRow
          title={t('settings.system.grid.columns')}
          options={isTablet ? numbered(3, 4, 5, 6, 7, 8) : numbered(2, 3, 4, 5)}
          value={display.gridColumns}
          onChange={display.saveGridColumns}
        />
        <TagPickerRow
          title={t('settings.system.grid.rows')}
          options={numbered(2, 3, 4, 5, 6, 7)}
          value={isCompact ? 2 : display.gridRows}
          onChange={display.saveGridRows}
          disabled={isCompact}
        />
        <TagPickerRow
          title={t('settings.system.buttonHeight.label')}
          options={[
            { value: 'normal', label: t('settings.system.buttonHeight.normal') },
            { value: 'x2', label: t('settings.system.buttonHeight.x2') },
            { value: 'x3', label: t('settings.system.buttonHeight.x3') },
          ]}
          value={isCompact ? 'normal' : display.articleButtonHeight}
          onChange={display.saveArticleButtonHeight}
          disabled={isCompact}
        />
        <TagPickerRow
          title={t('settings.system.fontSize.label')}
          options={[
            { value: 'small', label: t('settings.system.fontSize.small') },
            { value: 'normal', label: t('settings.system.buttonHeight.normal') },
            { value: 'large', label: t('settings.system.fontSize.large') },
            { value: 'xlarge', label: t('settings.system.fontSize.xlarge') },
          ]}
          value={isCompact ? 'small' : display.buttonFontSize}
          onChange={display.saveButtonFontSize}
          disabled={isCompact}
        />
        <ToggleRow
          title={t('settings.system.showPriceOnButtons.label')}
          description={t('settings.system.showPriceOnButtons.description')}
          value={!isCompact && display.showPriceOnArticleButtons}
          onChange={display.saveShowPriceOnArticleButtons}
          disabled={isCompact}
        />
      </SectionCard>
      {isRailOpen ? <ActionRailConfigModal visible onClose={() => setIsRailOpen(false)} /> : null}
    </>
  );
}
