import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../Button';
import { ConfirmationDialog, type ConfirmationDialogProps } from '../ConfirmationDialog';
import { Dialog } from '../Dialog';
import { AnswerButtons } from '../dialog_parts/AnswerButtons';
import type { Teller } from '../Teller';
import { spacing } from '../theme/spacing';
import { useToast } from '../toasts/useToast';
import { useChange } from '../useChange';
import { useWindow } from '../useWindow';
import { isCompactHeightWindow } from '../window/isCompactHeightWindow';
import { CatalogLockBadge } from './CatalogLockBadge';
import { useCatalogGuard } from './useCatalogGuard';

type Deletion = {
  /** What the button does, for those who can't see its bin. */
  readonly label: string;
  /** Lies over the dialog, and leads back to it unless the record is deleted. */
  readonly question: Pick<
    ConfirmationDialogProps,
    'title' | 'message' | 'icon' | 'confirmText' | 'cancelText'
  >;
  readonly run: () => unknown;
  readonly deleted?: string;
  readonly failed: string;
};

type Props = {
  title: string;
  /**
   * Stores the form, as its last step. Answers what has to be corrected first, null when it was stored, and throws
   * when it couldn't be: also when the record is gone.
   */
  save: () => string | null | Promise<string | null>;
  texts: {
    /** Told when the reason isn't known better. */
    readonly failed: string;
    readonly saved?: string;
    /** On the buttons, in place of the usual words. */
    readonly save?: string;
    readonly cancel?: string;
  };
  /** The page draws the dialog only while it is open. */
  onClose: () => void;
  /** While something obvious is missing, nothing can be saved. */
  isIncomplete?: boolean;
  deletion?: Deletion;
  /** The record belongs to this register alone: the back office's lock of the catalogue doesn't concern it. */
  isLocal?: boolean;
  /** Storing may take long, and goes on when the operator leaves: how it ended is told all the same. */
  mayLeave?: boolean;
  width?: number;
  /** In place of the toasts. */
  teller?: Teller;
  /** The fields, one under the other. */
  children?: ReactNode;
};

/**
 * The form in which a settings page creates or changes a record. It closes once the record is stored; a correction,
 * a failure, a lock of the catalogue or a right lost meanwhile is told, and what was typed stays.
 *
 *     {edited ? (
 *       <RecordDialog
 *         title={t('settings.remises.dialog.editTitle')}
 *         texts={{ saved: t('settings.remises.success.saved'), failed: t('settings.remises.errors.saveFailed') }}
 *         save={() => {
 *           if (!form.libelle.trim()) return t('…libelleRequired');
 *           saveRemise(edited.id, form);
 *           return null;
 *         }}
 *         onClose={close}
 *       >
 *         <TextField … />
 *       </RecordDialog>
 *     ) : null}
 */
export function RecordDialog(props: Props) {
  const {
    title,
    save,
    texts,
    onClose,
    isIncomplete,
    deletion,
    isLocal = false,
    mayLeave = false,
    width = 920,
    children,
  } = props;
  const { t } = useTranslation();
  const toasts = useToast();
  const teller = props.teller ?? toasts;
  const { change, isRunning } = useChange(teller);
  const isHeld = isRunning && !mayLeave;
  const { guardWrite: guard } = useCatalogGuard({ isLocal });
  const [asks, setAsks] = useState(false);
  const window = useWindow();
  const isCompact = isCompactHeightWindow(window.width, window.height);

  function store(): void {
    let mistake: string | null = null;
    const work = () => {
      const answer = save();
      if (answer instanceof Promise) {
        return answer.then((found) => {
          mistake = found;
        });
      }
      mistake = answer;
    };
    const end = () => {
      if (mistake !== null) {
        teller.showError(mistake);
        return;
      }
      onClose();
      if (texts.saved) teller.showSuccess(texts.saved);
    };
    void change(work, { onDone: end, failure: texts.failed, log: 'Erreur lors de la sauvegarde:' });
  }

  function remove({ run, deleted, failed }: Deletion): void {
    const onDone = () => {
      onClose();
      if (deleted) teller.showSuccess(deleted);
    };
    void change(run, { onDone, failure: failed, log: 'Erreur lors de la suppression:' });
  }

  return (
    <Dialog
      visible
      title={title}
      width={isCompact ? 520 : width}
      share={isCompact ? 0.94 : 0.78}
      closeOnBackdrop={false}
      onClose={isHeld ? undefined : onClose}
      actions={
        <>
          {deletion ? (
            <Button
              size="lg"
              variant="danger"
              icon="trash-outline"
              aria-label={deletion.label}
              disabled={isRunning}
              onPress={() => guard(() => setAsks(true))}
            />
          ) : null}
          <AnswerButtons
            cancel={texts.cancel ?? t('common.cancel')}
            onCancel={onClose}
            confirm={texts.save ?? t('common.save')}
            disabled={isIncomplete}
            running={isHeld}
            waiting={isRunning}
            onConfirm={() => guard(store)}
          />
        </>
      }
    >
      <View style={styles.fields}>
        {isLocal ? null : <CatalogLockBadge />}
        {children}
      </View>
      {deletion && asks ? (
        <ConfirmationDialog
          visible
          confirmButtonStyle="destructive"
          {...deletion.question}
          onConfirm={() => guard(() => remove(deletion))}
          onClose={() => setAsks(false)}
        />
      ) : null}
    </Dialog>
  );
}

const styles = StyleSheet.create({ fields: { gap: spacing.md } });
