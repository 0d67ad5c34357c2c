/*
 * Lets a colour be chosen in a dialog and hands it over only on confirmation. Until then the
 * choice lives in the state of the dialog, so closing or cancelling drops it.
 */
import { useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { QUILLORA_BLUE } from '../../ui/brand/QUILLORA_BLUE';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { STANDARD_COLORS } from '../../ui/colors/STANDARD_COLORS';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';

type Props = {
  onClose: () => void;
  onConfirm: (color: string) => void;
  title?: string;
  defaultColor?: string;
  /** Marked at first, in place of the default. */
  selectedColor?: string | null;
};

/** Asks for one of the colours that buttons have. The caller draws it only while it is open. */
export function ColorPickerModal(props: Props) {
  const { onClose, onConfirm, title, defaultColor = QUILLORA_BLUE, selectedColor } = props;
  const { t } = useTranslation();
  // An empty selectedColor falls back to the default just as null does. Both props are read at
  // mounting only, which is why the caller has to mount the dialog anew for each opening.
  const [color, setColor] = useState(selectedColor || defaultColor);

  // The colour is handed over before the dialog closes, and nothing waits for what onConfirm may
  // still be doing.
  function confirm(): void {
    onConfirm(color);
    onClose();
  }

  return (
    <Dialog
      visible
      title={title ?? t('modals.colorPicker.title')}
      width={600}
      closeLabel={t('modals.colorPicker.close')}
      onClose={onClose}
      actions={
        <AnswerButtons
          cancel={t('modals.colorPicker.buttons.cancel')}
          onCancel={onClose}
          confirm={t('modals.colorPicker.buttons.confirm')}
          onConfirm={confirm}
        />
      }
    >
      <ColorPicker
        label={t('modals.addArticle.color.label')}
        colors={STANDARD_COLORS}
        value={color}
        onChange={setColor}
      />
    </Dialog>
  );
}
