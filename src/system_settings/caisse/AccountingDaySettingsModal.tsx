/*
 * Edits the hour and minute at which the accounting day starts. The two pickers change a local
 * copy, from which the preview and the example text are worked out anew on each render. Nothing is
 * stored until RecordDialog calls save, which validates the copy first and then hands it to
 * AccountingDayService. Closing without saving drops the copy.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AccountingDayService } from '../../data/dates/AccountingDayService';
import { twoDigits } from '../../data/dates/twoDigits';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Select } from '../../ui/Select';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { Text } from '../../ui/Text';
import { TitledCard } from '../../ui/TitledCard';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import type { Messages } from '../../ui/useMessageDialog';

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);
/**
 * The picker offers quarter hours only, but a stored minute such as 10 stays in the state until
 * another one is chosen.
 */
const MINUTES = [0, 15, 30, 45];

type SelectProps = {
  label: string;
  options: readonly number[];
  /**
   * Gets a number again; the strings exist only between this component and the Select.
   */
  value: number;
  onChange: (value: number) => void;
};

/** One half of a time of day. It shows the first entry for a value that it doesn't offer. */
function AccountingTimeSelect({ label, options, value, onChange }: SelectProps) {
  // The fallback affects the display alone. For a stored hour of 25 the picker shows 00, but
  // onChange isn't called and the parent still holds 25 until the user picks something.
  return (
    <Select
      label={label}
      options={options.map((option) => ({ value: String(option), label: twoDigits(option) }))}
      value={String(options.includes(value) ? value : options[0])}
      onChange={(chosen) => onChange(Number(chosen))}
      style={styles.select}
    />
  );
}

type Props = { onClose: () => void; messages: Messages };

/** When the accounting day starts: what a bar sells after midnight belongs to the evening. */
export function AccountingDaySettingsModal({ onClose, messages }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  // The function is passed without being called, so React runs it on the first render only; later
  // renders keep the user's edits instead of reading the stored start again.
  const [start, setStart] = useState(AccountingDayService.getSettings);
  const time = AccountingDayService.formatTime(start.hour, start.minute);
  // The day ends one minute before the next one starts, so a start at 00:10 gives an end at 00:09.
  const endTime = AccountingDayService.formatEndTime(start.hour, start.minute);

  // The returned string is the error to show, and null means that it was stored.
  function save(): string | null {
    // Needed although the pickers offer only valid times: a stored value out of range, such as
    // hour 25, stays in start while it is untouched.
    if (!AccountingDayService.validateSettings(start))
      return t('modals.accountingDaySettings.errors.invalidParams');
    AccountingDayService.storeStart(start);
    return null;
  }

  // The saved text contains the time chosen in the dialog, so it is built on each render along
  // with the preview.
  return (
    <RecordDialog
      isLocal
      title={t('modals.accountingDaySettings.title')}
      width={520}
      texts={{
        saved: t('settings.caisse.success.accountingDay', { time }),
        failed: t('modals.accountingDaySettings.errors.saveFailed'),
        save: t('modals.accountingDaySettings.buttons.save'),
        cancel: t('modals.accountingDaySettings.buttons.cancel'),
      }}
      teller={{ showError: messages.showError, showSuccess }}
      save={save}
      onClose={onClose}
    >
      <Text color={colors.textSecondary}>{t('modals.accountingDaySettings.description')}</Text>
      <Text variant="title" role="heading">
        {t('modals.accountingDaySettings.sections.startTime')}
      </Text>
      <View style={styles.selects}>
        <AccountingTimeSelect
          label={t('modals.accountingDaySettings.labels.hours')}
          options={HOURS}
          value={start.hour}
          onChange={(hour) => setStart({ ...start, hour })}
        />
        <AccountingTimeSelect
          label={t('modals.accountingDaySettings.labels.minutes')}
          options={MINUTES}
          value={start.minute}
          onChange={(minute) => setStart({ ...start, minute })}
        />
      </View>
      <View style={styles.preview}>
        <Icon name="time-outline" size={24} color={colors.primary} />
        <Text variant="h3">{time}</Text>
      </View>
      <TitledCard title={t('modals.accountingDaySettings.example.title')}>
        <Text variant="bodySmall">{t('modals.accountingDaySettings.example.text', { time, endTime })}</Text>
      </TitledCard>
    </RecordDialog>
  );
}

const styles = StyleSheet.create({
  selects: { flexDirection: 'row', gap: spacing.md },
  select: { flex: 1 },
  preview: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm },
});
