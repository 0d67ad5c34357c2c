/*
 * Leads the operator through the dialogs after a restore and renders nothing else. An effect
 * reports the outcome, then looks up the printers of other registers and asks about their owners
 * one by one, until a yes or the end of the list.
 */
import { useEffect, useEffectEvent } from 'react';
import { formatDateTime } from '../../data/dates/dateTexts';
import { useTranslation } from '../../i18n/useTranslation';
import { useMessageDialog } from '../../ui/useMessageDialog';
import type { Restored } from './backupRestore';
import { describeMissing } from './describeMissing';
import { type OtherRegister, printersOfOthers, takePlaceOf } from './printersOfOthers';

type Props = {
  restored: Restored;
  /** The operator knows already that it has worked. */
  isTold?: boolean;
};

/** Says what came back, and asks whether this register takes the place of another one that had printers. */
export function AfterRestore({ restored, isTold = false }: Props) {
  const { t } = useTranslation();
  const { showMessage, showSuccess, showError, messageDialog } = useMessageDialog();

  // Calls itself with the rest of the list: for [A, B], a no to A asks about B, and a no to B ends
  // with an empty list.
  function askAbout([other, ...more]: readonly OtherRegister[]): void {
    if (!other) return;
    showMessage({
      title: t('services.backup.replaces.title'),
      message: t('services.backup.replaces.message', { printers: other.printers.join(', ') }),
      icon: 'print-outline',
      confirmText: t('services.backup.replaces.yes'),
      cancelText: t('services.backup.replaces.no'),
      showCloseButton: false,
      closeOnBackdrop: false,
      closeOnRequest: false,
      onConfirm: () => void takePlaceOf(other),
      // It can only have been one of them.
      onCancel: () => askAbout(more),
    });
  }

  const tell = useEffectEvent(({ date, missing }: Restored) => {
    // The date comes unchecked out of the backup; a missing or unreadable one shows as "?".
    const time = typeof date === 'string' && !Number.isNaN(Date.parse(date)) ? formatDateTime(date) : '?';
    const done = t('services.backup.restored', { date: time });
    // An empty text means that nothing is missing. `isTold` silences only the plain success, not
    // this warning.
    const lacking = describeMissing(missing);
    if (lacking)
      showError(`${done}\n\n${t('services.backup.missing', { missing: lacking })}`, t('common.warning'));
    else if (!isTold) showSuccess(done);
    printersOfOthers().then(askAbout, (error) => console.error('Imprimantes illisibles:', error));
  });
  // Runs again only for another `restored` object, so a mere new render doesn't repeat the
  // dialogs.
  useEffect(() => tell(restored), [restored]);

  return messageDialog;
}
