/*
 * Leads from a password to a form that moves a range of tickets to another day. The checked form
 * is first counted; if sales match, a question follows, and only its confirmation writes. Counting
 * and writing both go through the same change helper, which gives the running state and reports
 * failures. The form's state is kept here, outside the dialog, so it survives closing and failed
 * attempts and is emptied only once a result is told.
 */
import { type ReactNode, useState } from 'react';
import { formatDate } from '../../data/dates/dateTexts';
import { writeSurely } from '../../data/writeSurely';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { onceDrawn } from '../../ui/onceDrawn';
import { useChange } from '../../ui/useChange';
import type { Messages } from '../../ui/useMessageDialog';
import { type DatesForm, ResellerOptionsDialog } from './ResellerOptionsDialog';
import { ResellerPasswordDialog } from './ResellerPasswordDialog';
import { countTickets, moveTickets, readNumber, type TicketRange } from './ticketDates';

/**
 * A function rather than a constant, so that each fresh form proposes the current day.
 */
const emptyForm = (): DatesForm => ({ start: '', end: '', day: new Date() });

/** What only the reseller may do: correct the dates of sales that were made while the clock was wrong. */
export function useResellerTools(messages: Omit<Messages, 'messageDialog'>): {
  readonly handleOpenResellerOptions: () => void;
  /** To be drawn somewhere in the page. */
  readonly resellerDialogs: ReactNode;
} {
  const { showMessage, showSuccess, showError } = messages;
  const { t } = useTranslation();
  // One value for both dialogs, so they can't be open together; null shows neither.
  const [opened, setOpened] = useState<'password' | 'options' | null>(null);
  const [form, setForm] = useState(emptyForm);
  const { change, isRunning } = useChange({ showError });
  const ending = {
    failure: t('modals.resellerTools.dialogs.updateError.message'),
    log: '❌ [Revendeur] Erreur lors de la mise à jour des dates:',
  };

  function handleResellerPasswordSubmit(entry: string): void {
    // Read at each submission. Trimming only tests for a blank password; the entry itself must
    // match exactly, spaces included.
    const password = platform.settings.resellerPassword;
    // Where none is installed, nobody gets in.
    if (password?.trim() && entry === password) setOpened('options');
    else showError(t('modals.resellerTools.dialogs.wrongPassword.message'));
  }

  /** The page stands still while a year of sales is read or written. */
  function handleUpdateTicketDates(): void {
    // Text after the digits is ignored, so "40x" counts as 40; an empty field gives null and stops
    // here.
    const [start, end] = [readNumber(form.start), readNumber(form.end)];
    if (start === null || end === null) {
      showError(t('modals.resellerTools.dialogs.invalidNumbers.message'));
      return;
    }
    // Equal ends are allowed: 40 to 40 means that one number, on whichever registers have it.
    if (start > end) {
      showError(t('modals.resellerTools.dialogs.invalidRange.message'));
      return;
    }
    const range = { start, end };
    // Filled by read and used by onDone, which runs after it.
    let count = 0;
    const read = async () => {
      await onceDrawn();
      count = countTickets(range);
    };
    void change(read, { ...ending, onDone: () => (count > 0 ? ask(range, count) : tell(0, 0)) });
  }

  function ask(range: TicketRange, count: number): void {
    showMessage({
      title: t('modals.resellerTools.dialogs.question.title'),
      message: t('modals.resellerTools.dialogs.question.message', { count, date: formatDate(form.day) }),
      confirmText: t('modals.resellerTools.resellerOptions.updateDates.apply'),
      confirmButtonStyle: 'destructive',
      // The question and the write take form.day from the same render, so the day written is the
      // day that was shown.
      onConfirm: () => move(range),
    });
  }

  function move(range: TicketRange): void {
    let moved = { tickets: 0, payments: 0 };
    const write = async () => {
      await onceDrawn();
      moved = await writeSurely(() => moveTickets(range, form.day));
    };
    void change(write, { ...ending, onDone: () => tell(moved.tickets, moved.payments) });
  }

  // Reached only after success or an empty count. A failed attempt doesn't come here, which leaves
  // the typed range ready for another try.
  function tell(tickets: number, payments: number): void {
    setForm(emptyForm());
    showSuccess(
      t('modals.resellerTools.dialogs.updateSuccess.message', { tickets, payments }),
      t('modals.resellerTools.dialogs.updateSuccess.title'),
    );
  }

  const close = () => setOpened(null);
  const resellerDialogs = (
    <>
      {opened === 'password' ? (
        <ResellerPasswordDialog onSubmit={handleResellerPasswordSubmit} onClose={close} />
      ) : null}
      {opened === 'options' ? (
        <ResellerOptionsDialog
          form={form}
          onChange={setForm}
          isRunning={isRunning}
          onApply={handleUpdateTicketDates}
          onClose={close}
        />
      ) : null}
    </>
  );
  // Opening starts with the password each time, even if it was given before.
  return { handleOpenResellerOptions: () => setOpened('password'), resellerDialogs };
}
